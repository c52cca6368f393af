// The node below which forms hang, one for each tree. In it everything is measured in units, from the middle of the
// screen: 1125 units from side to side, or 1940 from top to bottom on devices that are wide for that.
#pragma once

#include "engine/draw/Screen.h"
#include "engine/scene/Node.h"

namespace kelvrax::engine {

class SceneTree;

class Canvas : public Component {
public:
    static constexpr float SafeTop = 80, SafeBottom = 40;  // what cameras and rounded corners may take

    static Node& Of(SceneTree& tree);  // made when first asked for

    static Vec2 Size();  // of the screen, in units

    void Fit();  // the node to the screen's pixels, and every form to its new size

    void OnCreate() override { Fit(); }
    void OnLateUpdate(FrameTime) override;

private:
    Vec2 pixels_;
    int texts_ = 0;  // as they were when everything was fitted
};

}  // namespace kelvrax::engine
