#include "battle/level/FightSlimeControl.h"

#include <algorithm>
#include <stdexcept>

namespace kelvrax {

FightSlimeControl::FightSlimeControl(std::vector<int> team, int worldId) : worldId_(worldId) {
    for (const int tower : team)
        if (std::ranges::find(team_, tower) == team_.end()) team_.push_back(tower);
}
bool FightSlimeControl::BooleFengYin(int towerId) const {
    return (worldId_ == 110 || worldId_ == 210) && towerId != MainTowerId();
}
// With three, the first stands in the middle; more of them stand only in the arena, in two columns.
std::vector<engine::Vec3> FightSlimeControl::GetTowerPos(std::size_t count) {
    switch (count) {
        case 1:
            return {{-4.664f, 6.22f}};
        case 2:
            return {{-4.764f, 7.3f}, {-4.764f, 5.57f}};
        case 3:
            return {{-4.764f, 5.4f}, {-4.764f, 4}, {-4.764f, 6.9f}};
        default:
            std::vector<engine::Vec3> places;
            for (std::size_t i = 0; i < count; ++i)
                places.emplace_back(i % 2 == 0 ? -4.9f : -3.6f, 7.6f - 4.2f * i / (count - 1));
            return places;
    }
}

}  // namespace kelvrax
