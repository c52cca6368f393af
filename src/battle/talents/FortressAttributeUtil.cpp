/*
 * Decides by chance whether a hit is dodged, and works out what resistance leaves of its damage
 * and how much is returned.
 */
#include "battle/talents/FortressAttributeUtil.h"

#include <algorithm>

#include "framework/RandomUtils.h"

namespace kelvrax::FortressAttributeUtil {

bool FindDodge(double slimeDodge, double monsterHitRate) {
    return slimeDodge > 0 && RandomUtils::Chance(slimeDodge - std::max(monsterHitRate - 1, 0.0));
}

double FindDamageResistanceNum(const MemberFortressDto& hero, double monsterDamage, double armorPenetration) {
    // Penetration can use up the resistance but never adds damage: 100 at 0.3 against 0.1 leaves
    // 80, against 0.5 the full 100.
    const double left = hero.damageResistance > 0 ? hero.damageResistance - armorPenetration : 0;
    return monsterDamage * (1 - std::max(left, 0.0));
}

double FindAttackDamageReturn(const MemberFortressDto& hero, double enemyAttack) {
    return std::max(hero.damageReturnMultiplier, 0.0) * enemyAttack;
}

}  // namespace kelvrax::FortressAttributeUtil
