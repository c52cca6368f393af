// What balls bounce off, and what notices them: rectangles and circles that a layout places among its pictures.
//   <solid kind="Rock" xy="0 -60" wh="160 120" turn="-58"/>   <zone kind="Hole" r="40"/>
// On screens they fill the rectangle that the layout gives them, or with round="1" the circle in it. With lets="0 1" a
// solid lets balls through that move upwards, with moves="1" it follows its node in each step.
#pragma once

#include <string>

#include "engine/scene/Component.h"
#include "engine/scene/Node.h"

namespace kelvrax::engine {

struct Surface {
    float friction = 0.4f, bounce = 0;
};

// A rectangle by its half width and height, or a circle. Counted in units of the world, 100 of a layout's.
struct Outline {
    Vec2 middle, half;
    float radius = 0, angle = 0;  // radius above 0: a circle
};

class Area : public Component {
public:
    std::string kind;    // what it is to a ball: "Grass", "Hole"
    Vec2 size;           // without a layout
    float radius = 0;    // above 0: a circle
    bool round = false;  // the circle in the layout's rectangle
    bool moves = false;

    Outline In(const Node& root) const;  // as it lies in the root's coordinates
};

class Solid final : public Area {
public:
    Surface surface;
    Vec2 lets;  // the direction in which balls pass through it; none: they never do
};

class Zone final : public Area {};

// Units of the world that one unit of the node's coordinates is long.
float WorldUnit(const Node& node);

}  // namespace kelvrax::engine
