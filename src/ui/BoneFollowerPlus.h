// Keeps its node on the head of the figure in which it lies: for crowns, bubbles and whatever else sits up there.
#pragma once

#include <numbers>

#include "engine/motion/Puppet.h"
#include "engine/scene/Node.h"

namespace kelvrax {

class BoneFollowerPlus final : public engine::Component {
public:
    static constexpr bool MadeByClass = true;

    void OnLateUpdate(engine::FrameTime) override {
        const auto* figure = GetNode().Parent() ? GetNode().Parent()->Get<engine::Puppet>() : nullptr;
        if (!figure) return;
        const engine::Affine head = figure->PlaceOf(engine::Clip::Eyes);
        GetNode().SetPosition({head.x, head.y, GetNode().Position().z});
        GetNode().SetAngle(std::atan2(head.b, head.a) * 180 / std::numbers::pi_v<float>);
    }
};

}  // namespace kelvrax
