// Some heroes leave something where an enemy falls, but only close to the wall.
//   if (NearWall(*this, killed.GetNode().WorldPosition(), numbers_->range)) Summon<EntityPandaBambooGrove>(…);
#pragma once

#include "battle/LevelControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/perks/Acting.h"

namespace kelvrax {

inline bool NearWall(const Acts& by, engine::Vec3 place, float range) {
    constexpr float Before = 0.1f;  // enemies stop a little before the wall
    const TowerControl& towers = by.Level().Towers();
    return place.x < towers.entityPlayer()->GetWallPointX() + Before + range / TowerControl::YardsMultiple;
}

}  // namespace kelvrax
