// Small values by name that belong to this device, not to a player. What is set is there at once and on the disk with
// the next Save, which the main loop calls. A file that can't be read is kept under another name.
#pragma once

#include <string>
#include <string_view>

#include "engine/record/Record.h"

namespace kelvrax::engine {

class Preferences {
public:
    // T: bool, int, std::int64_t, float, double or std::string. Another type than was set is converted where it can be.
    template <class T>
    static T Get(std::string_view key, T otherwise = {}) {
        const std::string* text = Find(key);
        T value{};
        return text && rec::SetText(rec::TypeOf<T>(), &value, *text) ? value : otherwise;
    }
    template <class T>
    static void Set(std::string_view key, const T& value) {
        if constexpr (std::is_convertible_v<T, std::string>)
            SetText(key, value);
        else
            SetText(key, rec::TextOf(rec::TypeOf<T>(), &value));
    }
    static bool Has(std::string_view key) { return Find(key); }
    static void Delete(std::string_view key);

    static bool Save();  // writes what has changed; false, and logged, when the disk refuses

private:
    static const std::string* Find(std::string_view key);
    static void SetText(std::string_view key, std::string text);
};

}  // namespace kelvrax::engine
