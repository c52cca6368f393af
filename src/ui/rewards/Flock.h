// Icons that burst out of one point of the screen, spread, and fly on to their counter one after the other.
// Everything takes the same time at any game speed.
#pragma once

#include <functional>
#include <span>
#include <string>
#include <vector>

#include "engine/motion/TweenGroup.h"
#include "engine/scene/Node.h"

namespace kelvrax {

class Flock final : public engine::Component {  // on the node that holds the icons
public:
    static constexpr bool MadeByClass = true;
    static constexpr float Frame = 1.0f / 30;  // the unit of its times

    int Most() const { return static_cast<int>(GetNode().ChildCount()); }
    void Gather(engine::Vec2 pixels, int count, const std::string& sprite, float scale);

    // To these places around the point where they gathered, in units of the screen; each icon starts `step` later.
    void Spread(std::span<const engine::Vec2> offsets, float seconds, float step = 0);

    void FlyTo(std::function<engine::Vec2()> pixels, float scale, std::function<void(int icon)> arrived);

    void OnDisable() override { tweens_.StopAll(); }

private:
    std::vector<engine::Node*> icons_;  // those in use
    engine::Vec2 start_;
    engine::TweenGroup tweens_;
};

}  // namespace kelvrax
