// Tells an artifact whom the active skill of its hero has hit, until the hero falls.
//   void OnStart() override { OnSkillHit(*this, [this](EntityEnemy& enemy) { … }); }
#pragma once

#include "battle/perks/Perk.h"

namespace kelvrax {

void OnSkillHit(Perk& artifact, Acts::EnemyCall call);

}  // namespace kelvrax
