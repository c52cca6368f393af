// Records as JSON, under their members' names. Reading is lenient with what servers and tables send: keys match in any
// letter case, numbers may be texts, unknown keys are skipped, missing ones leave the member as it is made.
// Text that is no JSON, or an object in place of a list, throws a FormatError.
#pragma once

#include <string>
#include <string_view>

#include "engine/record/Record.h"

namespace kelvrax::engine::rec {

void ReadJson(std::string_view json, const Type& type, void* value);
std::string WriteJson(const Type& type, const void* value);

template <class T>
T FromJson(std::string_view json) {
    T value{};
    ReadJson(json, TypeOf<T>(), &value);
    return value;
}

template <class T>
std::string ToJson(const T& value) {
    return WriteJson(TypeOf<T>(), &value);
}

}  // namespace kelvrax::engine::rec
