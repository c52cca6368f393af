// The screen's size, and how it is measured: 1125 units wide; on displays that are wide for that, 1940 units high and
// wider than 1125. In a window that is wider than a tablet it is a column in the middle. The window keeps the size up
// to date; where there is none, a test may give one.
#pragma once

#include "engine/base/Geometry.h"

namespace kelvrax::engine {

class Screen {
public:
    static constexpr float Width = 1125, Shortest = 1940, Widest = 0.75f;  // of its height

    static Vec2 Pixels();
    static void SetPixels(Vec2 pixels);
    static void SetWindow(Vec2 pixels);
    static float Left();  // pixels that the window has beside it, at either side
    static float PixelsPerUnit();
};

}  // namespace kelvrax::engine
