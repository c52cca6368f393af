// A picture in memory that can be drawn. The renderer uploads what has changed; without a window it stays plain data.
#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Geometry.h"

namespace kelvrax::engine {

class Texture {
public:
    Texture(int width, int height) : width_(width), height_(height), pixels_(static_cast<std::size_t>(width) * height) {}
    int Width() const { return width_; }
    int Height() const { return height_; }

    // Premultiplied, red in the lowest byte, rows from the top.
    const std::vector<std::uint32_t>& Pixels() const { return pixels_; }
    void Write(int x, int y, int width, int height, const std::uint32_t* pixels, int pitch);

    // The rows that changed since the renderer last asked.
    struct Rows {
        int from = 0, to = 0;
    };
    Rows TakeChanged();

private:
    int width_, height_;
    std::vector<std::uint32_t> pixels_;
    Rows changed_{0, 0};
};

}  // namespace kelvrax::engine
