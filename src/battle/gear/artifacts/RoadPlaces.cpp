#include "battle/gear/artifacts/RoadPlaces.h"

#include <algorithm>

#include "battle/LevelControl.h"
#include "battle/controls/BattleAreaControl.h"
#include "battle/controls/TowerControl.h"
#include "framework/RandomUtils.h"

namespace kelvrax {
namespace {

constexpr float BeforeWall = 1.5f, Right = 4, Apart = 2;
constexpr int Draws = 5;

}  // namespace

std::vector<engine::Vec3> RoadPlaces(const LevelControl& level, int count) {
    const float left = level.Towers().entityPlayer()->GetWallPointX() + BeforeWall;
    const auto [down, up] = level.Area().GetEnemyAreaY();
    std::vector<engine::Vec3> places;
    for (int i = 0; i < count; ++i) {
        engine::Vec3 place;
        for (int draw = 0; draw < Draws; ++draw) {
            place = {RandomUtils::Range(left, Right), RandomUtils::Range(down, up)};
            if (std::ranges::none_of(places, [&](engine::Vec3 other) { return (other - place).Length() < Apart; }))
                break;
        }
        places.push_back(place);
    }
    return places;
}

}  // namespace kelvrax
