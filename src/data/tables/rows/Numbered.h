// Columns that differ only in the number at their end can also be read as a list:
// NUMBERED(Effect, Effect1, Effect2) gives EffectCount(), GetEffect(2) by that number, and GetEffectAt(1) by position.
#pragma once

#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/record/Record.h"

#define NUMBERED(Name, ...)                                                                                       \
    static int Name##Count() {                                                                                    \
        return ::kelvrax::Numbered::Count(#__VA_ARGS__);                                                          \
    }                                                                                                             \
    const auto& Get##Name(int id) const {                                                                         \
        return ::kelvrax::Numbered::At(::kelvrax::Numbered::IndexOf("Get" #Name, #__VA_ARGS__, id), __VA_ARGS__); \
    }                                                                                                             \
    const auto& Get##Name##At(int index) const {                                                                  \
        return ::kelvrax::Numbered::At(::kelvrax::Numbered::Checked("Get" #Name "At", #__VA_ARGS__, index),       \
                                       __VA_ARGS__);                                                              \
    }

namespace kelvrax {

class Numbered {
public:
    static int Count(std::string_view columns);
    static int IndexOf(std::string_view getter, std::string_view columns, int id);     // throws when no column has it
    static int Checked(std::string_view getter, std::string_view columns, int index);  // throws when out of range

    template <class T, class... More>
    static const T& At(int index, const T& first, const More&... more) {
        const T* const members[] = {&first, &more...};
        return *members[index];
    }
};

}  // namespace kelvrax
