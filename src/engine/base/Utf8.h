// Letters of UTF-8 texts. What isn't valid reads as U+FFFD, one for each stray byte.
#pragma once

#include <string>
#include <string_view>

namespace kelvrax::engine {

class Utf8 {
public:
    static char32_t Take(std::string_view& text);  // removes the first letter from a text that isn't empty
    static std::u32string Decode(std::string_view text);
    static void Append(std::string& text, char32_t letter);
    static std::string Encode(std::u32string_view letters);
};

}  // namespace kelvrax::engine
