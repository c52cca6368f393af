// An enemy brings another one into its wave, with numbers like its own. Auras and heroes treat it like any other; some
// of them pass by who is summoned. Whoever has been raised leaves nothing behind and is no kill; who is called earns
// nothing either, but tasks count it.
//   Bring(*this, Guard, GetNode().WorldPosition());
#pragma once

#include "engine/base/Geometry.h"

namespace kelvrax {

class EntityEnemy;

enum class Brought { Raised, Called };

EntityEnemy* Bring(EntityEnemy& caller, int enemyId, engine::Vec3 place, Brought how = Brought::Raised);

}  // namespace kelvrax
