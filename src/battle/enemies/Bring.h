// An enemy brings another one into its wave, which has numbers like its own. Nobody is paid for it, but else it counts
// like any other; those who count for less are summoned.
//   Bring(*this, Guard, GetNode().WorldPosition());
#pragma once

#include "engine/base/Geometry.h"

namespace kelvrax {

class EntityEnemy;

EntityEnemy* Bring(EntityEnemy& caller, int enemyId, engine::Vec3 place);

}  // namespace kelvrax
