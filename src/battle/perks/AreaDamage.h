// Some heroes' shots burst: OnBullet writes into the shot how strongly, and this is what each around its target
// suffers.
//   Splash(enemy, AreaDamage(hit, RangeDamageType::SSJack), Within(enemy, 1.8f), EnumItem::SSJackAOE,
//          hit.rangDamageCritical);
#pragma once

#include "battle/combat/CombatEntity.h"
#include "battle/combat/DamageAction.h"

namespace kelvrax {

inline float AreaDamage(DamageAction& hit, RangeDamageType type) {
    const float critical = hit.rangDamageCritical && hit.Creator ? hit.Creator->SkillCriticalMultiplier() : 0;
    return hit.RangeDamage(type).value_or(0) * (1 + critical);
}

}  // namespace kelvrax
