// Stored JSON as records of another kind. Text that is missing, damaged or of no use gives the fallback instead of an
// error.
#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "engine/record/Json.h"

namespace kelvrax::PresetJsonHelper {

// `convert` makes a Kept, or nothing, of each Read.
template <class Read, class Convert, class Kept = typename std::invoke_result_t<Convert, const Read&>::value_type>
std::vector<Kept> DeserializeList(std::string_view json, Convert convert, std::vector<Kept> fallback = {}) {
    try {
        std::vector<Kept> kept;
        const auto read = rec::FromJson<std::optional<std::vector<std::optional<Read>>>>(json);
        if (!read) return fallback;
        for (const std::optional<Read>& item : *read) {
            if (!item) continue;
            if (std::optional<Kept> converted = convert(*item)) kept.push_back(std::move(*converted));
        }
        return kept;
    } catch (const std::exception&) {
        return fallback;
    }
}

template <class Read, class Convert, class Kept = typename std::invoke_result_t<Convert, const Read&>::value_type>
Kept DeserializeObject(std::string_view json, Convert convert, Kept fallback = {}) {
    try {
        const auto read = rec::FromJson<std::optional<Read>>(json);
        return read ? convert(*read).value_or(fallback) : fallback;
    } catch (const std::exception&) {
        return fallback;
    }
}

}  // namespace kelvrax::PresetJsonHelper
