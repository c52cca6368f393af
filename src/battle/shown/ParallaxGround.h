// Ground that passes by without end: copies of one picture side by side, each second one turned round, so that their
// edges meet. It belongs to a node of the world, follows a share of the camera's way, and whoever has left the view on
// one side comes in again on the other. A share of 0 stays where it is, below 0 it passes faster, as what is near.
#pragma once

#include <string_view>
#include <vector>

#include "engine/scene/Node.h"

namespace kelvrax {

class ParallaxGround : public engine::Component {
public:
    ParallaxGround(std::string_view picture, float parallaxFacotr);

protected:
    void OnStart() override;
    void OnLateUpdate(engine::FrameTime frame) override;

private:
    void ReuseLayer(float camera, float way);

    const float parallaxFacotr_;
    float width_ = 0, last_ = 0;                   // of a copy; where the camera was
    std::vector<engine::Node*> backgroundLayers_;  // from left to right
};

}  // namespace kelvrax
