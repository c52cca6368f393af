// A picture known by name, as content/sprites lists it. Its measures are there at once; its pixels are drawn on a worker
// when it is first needed, so layout and battles run without them.
#pragma once

#include <string>
#include <string_view>

#include "engine/base/Geometry.h"

namespace kelvrax::engine {

class Texture;

struct Sprite {
    std::string name;
    Vec2 size;        // in units
    float slice = 0;  // nine-slice: corners of this many units keep their size

    // Where its pixels lie, once they are drawn. `inside` is the part of the frame that isn't transparent, 0 to 1 from the top left.
    const Texture* page = nullptr;
    Rect texels;
    Rect inside{0, 0, 1, 1};
};

class Sprites {
public:
    static const Sprite* Find(std::string_view name);  // none: unknown; logged once
    static bool Has(std::string_view name);
};

}  // namespace kelvrax::engine
