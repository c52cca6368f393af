// How a text looks and how it sits in its rectangle. All measures are in units of the node that shows it.
#pragma once

#include <optional>

#include "engine/base/Geometry.h"

namespace kelvrax::engine {

enum class TextAlign { Start, Middle, End };  // left, middle, right; top, middle, bottom
enum class TextFit {
    None,    // as large as it is, even where that is too wide
    Shrink,  // smaller until it fits the width
    Wrap,    // on several lines; smaller where these are too high
};

struct TextStyle {
    float size = 40;
    Color color;
    std::optional<Color> color2;  // at the letters' bottom; letters between colour tags don't change towards it
    float outline = 0;            // outside the letters
    Color outlineColor = Color::Hex(0x2b1d4a);
    float shadow = 0;  // the outline again, that much lower
    TextAlign across = TextAlign::Middle, down = TextAlign::Middle;
    TextFit fit = TextFit::None;
    bool scrolls = false;  // what is too long moves under its window, so it stays large enough to read

    friend bool operator==(const TextStyle&, const TextStyle&) = default;
};

}  // namespace kelvrax::engine
