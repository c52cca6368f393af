// Records out of the small JSON texts in data tables, whose numbers may be texts, booleans or missing.
// A number that can't be used is 0; a text of another shape is logged and throws.
#pragma once

#include "engine/base/Log.h"
#include "engine/record/Json.h"

namespace kelvrax {

class FlexibleJsonUtil {
public:
    template <class T>
    static T Deserialize(std::string_view json) {
        try {
            return rec::FromJson<T>(json);
        } catch (const rec::FormatError&) {
            engine::Log::Error("Parse type {} failed on {}", rec::TypeOf<T>().name, json);
            throw;
        }
    }
};

}  // namespace kelvrax
