// A slime's card leaves the list that it was chosen from, which fades, and lands on its place with a flash.
#pragma once

#include "data/player/slimes/Slimes.h"
#include "ui/Widgets.h"

namespace kelvrax {

struct SlimeFlight {
    Node& cards;  // all that it leaves
    Node& flying;
    List<TowerDataDto>& card;  // in it
    Node& flash;
};
Task<> FlyIntoTeam(engine::ViewBase& view, SlimeFlight parts, TowerDataDto slime, engine::Vec3 from, engine::Vec3 to);

}  // namespace kelvrax
