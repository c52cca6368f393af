// Rasterises sprites: takes the parts that a recipe names out of a drawing, colours them and draws them at the size
// they will have on the screen. Any number of threads may ask at the same time.
#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/draw/SpriteList.h"

namespace kelvrax::engine {

// The part of a sprite's frame that isn't transparent. One row and column of pixels more surrounds it on each side:
// the transparent ones beside it or, at the frame's edge, the last ones again, so that scaling never mixes in a
// neighbour.
struct SpritePixels {
    int width = 0, height = 0;          // with the border
    std::vector<std::uint32_t> pixels;  // as textures hold them
    Rect inside;                        // without the border, in shares of the frame from its top left
};

class SpriteArtist {
public:
    explicit SpriteArtist(std::filesystem::path folder);
    ~SpriteArtist();

    static constexpr int LargestPicture = 4000;  // pixels; larger ones come out coarser

    // Throws std::runtime_error with the reason when there is nothing to draw.
    SpritePixels Draw(const SpriteRecipe& recipe, float pixelsPerUnit);

private:
    class Drawing;
    const Drawing& Find(const std::string& file);

    std::filesystem::path folder_;
    std::mutex mutex_;
    std::map<std::string, std::unique_ptr<Drawing>> drawings_;
};

}  // namespace kelvrax::engine
