// Records as BSON documents: what the player's file and the cloud archive hold. Each member keeps its declared type;
// enumerators are stored by name, so that their numbers may change. Reading is as lenient as with JSON.
#pragma once

#include <string>
#include <string_view>

#include "engine/record/Record.h"

namespace kelvrax::engine::rec {

void ReadBson(std::string_view document, const Type& record, void* value);
std::string WriteBson(const Type& record, const void* value);

template <class T>
T FromBson(std::string_view document) {
    T value{};
    ReadBson(document, TypeOf<T>(), &value);
    return value;
}

template <class T>
std::string ToBson(const T& value) {
    return WriteBson(TypeOf<T>(), &value);
}

}  // namespace kelvrax::engine::rec
