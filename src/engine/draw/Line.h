// A straight line between two points of its node.
#pragma once

#include "engine/draw/Painter.h"
#include "engine/scene/Component.h"

namespace kelvrax::engine {

// Hands its two points to Painter::Strip, in the coordinates of its node. The width is in the
// node's units too and grows with its scale, and the colour runs from the first point to the
// second.
class Line : public Component {
public:
    void SetPoints(Vec2 from, Vec2 to) { points_ = {from, to}; }
    void SetWidth(float width) { width_ = width; }
    void SetColor(Color color) { SetColors(color, color); }
    void SetColors(Color from, Color to) { from_ = from, to_ = to; }

protected:
    void OnPaint(Painter& painter) override { painter.Strip(points_, width_, from_, to_); }

private:
    std::array<Vec2, 2> points_;
    float width_ = 0.1f;
    Color from_, to_;
};

}  // namespace kelvrax::engine
