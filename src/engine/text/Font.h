// The one font of the game: how wide its letters are, and their pictures at any size.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

namespace kelvrax::engine {

// The coverage of a letter's pixels. Its top left corner lies `left` right of and `top` above the baseline's start.
struct LetterPicture {
    int width = 0, height = 0, left = 0, top = 0;
    std::vector<std::uint8_t> coverage;

    std::uint8_t& At(int x, int y) { return coverage[static_cast<std::size_t>(y) * width + x]; }
    std::uint8_t At(int x, int y) const { return coverage[static_cast<std::size_t>(y) * width + x]; }
};

class Font {
public:
    static Font& Get();  // throws when the font isn't installed

    bool Has(char32_t letter) const;                                 // else it would be an empty box, like emoji
    float Advance(char32_t letter);                                  // to the next letter, at size 1
    LetterPicture Draw(char32_t letter, int pixels, float outline);  // `outline`: wider on all sides

private:
    Font();
    struct Library;
    std::shared_ptr<Library> library_;
    std::vector<float> advances_;  // of the letters below U+10000; negative: not asked yet
};

}  // namespace kelvrax::engine
