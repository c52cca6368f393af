// One of the player's slimes on the road through the town: it idles, sleeps, yawns, and hops up and down.
#pragma once

#include "engine/motion/Puppet.h"
#include "ui/Widgets.h"

namespace kelvrax {

class TownSlime final : public Panel {
public:
    static std::vector<int> Choose(std::size_t count);  // any of those that the player owns

    void Wander(int towerId, float up, float down);  // how far it goes from where it stands

private:
    Task<> Live(float up, float down);
    Task<> HopTo(float height);

    float height_ = 0;
};

}  // namespace kelvrax
