// An enemy brings another one into its wave, with numbers like its own. It leaves nothing behind, but auras and heroes
// treat it like any other; some of them pass by who is summoned.
//   Bring(*this, Guard, GetNode().WorldPosition());
#pragma once

#include "engine/base/Geometry.h"

namespace kelvrax {

class EntityEnemy;

EntityEnemy* Bring(EntityEnemy& caller, int enemyId, engine::Vec3 place);

}  // namespace kelvrax
