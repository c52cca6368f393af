// Reads the lists of sprites in content/sprites: a line names a sprite, the drawing it comes from, its size, the
// drawing's parts from back to front, and its colours. A line that makes no sense is reported with its place; the
// others count.
#pragma once

#include <array>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Geometry.h"

namespace kelvrax::engine {

struct SpritePart {
    std::string id;
    Vec2 shift;  // downwards, as drawings count
};

struct SpriteRecipe {
    std::string name, file;
    Vec2 size;
    std::vector<SpritePart> parts;  // none: the whole drawing
    std::string main, accent;       // "#rrggbb" or empty
    float slice = 0;
    float resolution = 1;  // pixels of the picture for each that it covers in its own size
    std::string where;     // "icons.txt:12", for messages
};

class SpriteList {
public:
    static std::vector<SpriteRecipe> Read(const std::filesystem::path& folder);  // logs what it can't use

    // Throws std::invalid_argument that says what is wrong.
    static SpriteRecipe ReadLine(std::string_view line);
};

}  // namespace kelvrax::engine
