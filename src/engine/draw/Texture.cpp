#include "engine/draw/Texture.h"

#include <algorithm>

namespace kelvrax::engine {

void Texture::Write(int x, int y, int width, int height, const std::uint32_t* pixels, int pitch) {
    for (int row = 0; row < height; ++row)
        std::copy_n(pixels + static_cast<std::ptrdiff_t>(row) * pitch, width, pixels_.data() + static_cast<std::ptrdiff_t>(y + row) * width_ + x);
    changed_ = changed_.from == changed_.to ? Rows{y, y + height} : Rows{std::min(changed_.from, y), std::max(changed_.to, y + height)};
}

Texture::Rows Texture::TakeChanged() { return std::exchange(changed_, Rows{}); }

}  // namespace kelvrax::engine
