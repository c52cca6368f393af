// Where a picture goes while its node is painted. A node with a frame is filled. Without one, as in the world, the
// picture stands around the node's position, and 100 of its units are one of the world.
#pragma once

#include "engine/draw/Painter.h"
#include "engine/scene/Node.h"

namespace kelvrax::engine {

class Standing {
public:
    static constexpr float UnitsOfWorld = 0.01f;

    Standing(Painter& painter, const Node& node, Vec2 size) : painter_(painter) {
        const bool framed = node.GetFrame() != nullptr;
        painter.PushMatrix(framed ? Affine{} : Affine{UnitsOfWorld, 0, 0, UnitsOfWorld, 0, 0});
        area_ = framed ? node.LocalRect() : Rect{-size.x / 2, -size.y / 2, size.x, size.y};
    }
    ~Standing() { painter_.PopMatrix(); }
    Standing(const Standing&) = delete;
    Standing& operator=(const Standing&) = delete;

    const Rect& Area() const { return area_; }

private:
    Painter& painter_;
    Rect area_;
};

}  // namespace kelvrax::engine
