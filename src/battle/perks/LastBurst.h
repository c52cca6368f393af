// What bursts out of an enemy that dies under the spells of several heroes. Only the first of them does: fire, then the
// new moon, then whatever else lay on it.
#pragma once

#include "battle/combat/CombatEntity.h"

namespace kelvrax {

enum class LastBurst { Fire, Moon, Others };

inline LastBurst LastBurstOf(CombatEntity& dying) {
    if (dying.HaveBuff("BurnDamage")) return LastBurst::Fire;
    const bool moonlit = dying.HaveBuff("LunaxAttackReduce") || dying.HaveBuff("LunaxAttackSuperReduce");
    return moonlit ? LastBurst::Moon : LastBurst::Others;
}

}  // namespace kelvrax
