/*
 * Reads colours written in hexadecimal digits, one or two to a channel, and gives nothing for any
 * other text.
 */
#include "engine/base/Geometry.h"

#include <array>

namespace kelvrax::engine {

std::optional<Color> Color::Parse(std::string_view text) {
    if (text.starts_with('#')) text.remove_prefix(1);
    // Other lengths count as two digits and fail the next check unless they are 6 or 8.
    const std::size_t digits = text.size() == 3 || text.size() == 4 ? 1 : 2;
    if (text.size() != 3 * digits && text.size() != 4 * digits) return {};
    std::array<float, 4> channels{0, 0, 0, 1};
    for (std::size_t i = 0; i < text.size(); ++i) {
        constexpr std::string_view small = "0123456789abcdef", large = "0123456789ABCDEF";
        // npos is the largest value, so the smaller result is the one that was found.
        const std::size_t value = std::min(small.find(text[i]), large.find(text[i]));
        if (value == small.npos) return {};
        // Without alpha digits the fourth channel keeps its 1.
        float& channel = channels[i / digits];
        // "8" gives 8/15, the same as "88" with 136/255. Of two digits, the first replaces the
        // starting value and the second adds to it.
        if (digits == 1)
            channel = static_cast<float>(value) / 15;
        else
            channel = i % 2 == 0 ? static_cast<float>(value) * 16 / 255 : channel + static_cast<float>(value) / 255;
    }
    return Color{channels[0], channels[1], channels[2], channels[3]};
}

}  // namespace kelvrax::engine
