// Enumerators from texts that tables and servers send. Their names: rec::NameOf.
#pragma once

#include <algorithm>

#include "engine/record/Record.h"

namespace kelvrax {

class EnumExtensions {
public:
    // 0 where that is an enumerator, else the smallest.
    template <class E>
    static E GetEnumDefault() {
        if (!rec::NameOf(E{}).empty()) return E{};
        return static_cast<E>(std::ranges::min(rec::TypeOf<E>().enumerators, {}, &rec::Enumerator::value).value);
    }

    // By name in any letter case or by number. False, and the default, for everything else.
    template <class E>
    static bool TryToEnum(std::string_view text, E& value) {
        const bool known = rec::SetText(rec::TypeOf<E>(), &value, text) && !rec::NameOf(value).empty();
        if (!known) value = GetEnumDefault<E>();
        return known;
    }
};

}  // namespace kelvrax
