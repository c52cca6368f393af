// Small questions to texts that people and servers write.
#pragma once

#include <algorithm>
#include <string_view>

namespace kelvrax::engine {

inline std::string_view Trimmed(std::string_view text) {  // without blanks around it
    constexpr std::string_view blanks = " \t\r\n";
    const auto first = text.find_first_not_of(blanks);
    return first == text.npos ? "" : text.substr(first, text.find_last_not_of(blanks) - first + 1);
}

inline bool SameLetters(std::string_view a, std::string_view b) {  // in capitals or not
    const auto small = [](char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c; };
    return std::equal(a.begin(), a.end(), b.begin(), b.end(), [&](char x, char y) { return small(x) == small(y); });
}

}  // namespace kelvrax::engine
