// The slimes that were sent into a battle, in the order of their places.
#pragma once

#include <vector>

#include "engine/base/Geometry.h"

namespace kelvrax {

class FightSlimeControl {
public:
    FightSlimeControl() = default;
    FightSlimeControl(std::vector<int> team, int worldId);  // who stands there twice counts once

    const std::vector<int>& TowerIdList() const { return team_; }
    int MainTowerId() const { return team_.empty() ? 0 : team_.front(); }
    bool BooleFengYin(int towerId) const;  // sealed: in two worlds only the first may fight
    static std::vector<engine::Vec3> GetTowerPos(std::size_t count);

private:
    std::vector<int> team_;
    int worldId_ = 0;
};

}  // namespace kelvrax
