// What a hero's talents do about an enemy's hit.
#pragma once

#include "data/player/talents/MemberFortressDto.h"

namespace kelvrax::FortressAttributeUtil {

bool FindDodge(double slimeDodge, double monsterHitRate);  // hit rates above 1 take from it, point for point
double FindDamageResistanceNum(const MemberFortressDto& hero, double monsterDamage, double armorPenetration);
double FindAttackDamageReturn(const MemberFortressDto& hero, double enemyAttack);

}  // namespace kelvrax::FortressAttributeUtil
