// The short ribbon that a moving node leaves behind. It begins anew whenever the node is shown again, so a pooled
// projectile doesn't drag along its last flight.
#pragma once

#include <deque>

#include "engine/draw/Painter.h"
#include "engine/scene/Component.h"

namespace kelvrax::engine {

class Trail : public Component {
public:
    void Clear() { points_.clear(); }
    void SetWidth(float width) { width_ = width; }          // in the units that the node's parent counts in
    void SetSeconds(float seconds) { seconds_ = seconds; }  // how long each place stays
    void SetColor(Color color) { color_ = color; }

protected:
    void OnEnable() override { Clear(); }
    void OnLateUpdate(FrameTime frame) override;
    void OnPaint(Painter& painter) override;

private:
    struct Point {
        Vec2 place;  // in the world
        float age = 0;
    };
    std::deque<Point> points_;  // the newest first
    float width_ = 0.2f, seconds_ = 0.25f;
    Color color_;
};

}  // namespace kelvrax::engine
