// How screens are measured: 1125 units wide; on displays that are wide for that, 1940 units high and wider than 1125.
#pragma once

#include "engine/base/Geometry.h"

namespace kelvrax::engine {

struct Screen {
    static constexpr float Width = 1125, Shortest = 1940;
    static float PixelsPerUnit(Vec2 pixels) { return pixels.x / pixels.y > Width / Shortest ? pixels.y / Shortest : pixels.x / Width; }
};

}  // namespace kelvrax::engine
