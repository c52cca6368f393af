// A picture in memory that can be drawn. The renderer uploads what has changed; without a window it stays plain data.
#pragma once

#include <cstdint>
#include <cstdlib>
#include <memory>
#include <span>

#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"

namespace kelvrax::engine {

class Texture : public Trackable {
public:
    Texture(int width, int height);
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;
    int Width() const { return width_; }
    int Height() const { return height_; }

    // Premultiplied, red in the lowest byte, rows from the top.
    std::span<const std::uint32_t> Pixels() const {
        return {pixels_.get(), static_cast<std::size_t>(width_) * height_};
    }
    void Write(int x, int y, int width, int height, const std::uint32_t* pixels, int pitch);
    void FetchAhead();  // for what is filled little by little: no frame waits for the memory

    struct Rows {
        int from = 0, to = 0;
    };
    Rows Written() const { return written_; }  // all below and above are transparent
    Rows TakeChanged() const;                  // since the renderer last asked

private:
    int width_, height_;
    std::shared_ptr<std::uint32_t[]> pixels_;
    Rows written_;
    mutable Rows changed_;
};

}  // namespace kelvrax::engine
