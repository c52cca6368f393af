// What a fighter is, and what skills, equipment, relics and world effects have changed about its hits. The battle sets
// these; the combat rules read them.
#pragma once

#include <set>
#include <string>

#include "battle/combat/CombatEnums.h"
#include "data/EnumTowerId.h"

namespace kelvrax {

class Acts;
enum class EnumElement : std::int32_t;

// Who has no hit points left is down: it may still be saved, and takes buffs until it is dead.
enum class LifeState { Alive, Down, Dead };

struct CombatTraits {
    EnumTowerId towerId = EnumTowerId::None;
    EnumElement ElementType{};
    int towerLevel = 0;
    int starLevel = 0;
    ShieldType shieldType = ShieldType::Shield;
    std::string monsterType;       // "Elite", "Ordinary" …
    std::string monsterRangeType;  // "LongRange"

    LifeState life = LifeState::Alive;
    bool IsRangedUnit = false;
    bool IsPostSlimeKill = false;  // its death has been credited
    bool IsSummon = false;
    bool IsSpecialMonster = false;  // takes no buffs
    bool IsBossChallengeMonster = false;

    ActionControlType ActionControlTypeByWill = ActionControlType::None;  // what a hero forbids itself
    ActionControlType ActionControlTypeByDeadHit =
        ActionControlType::None;  // instant kills that a world effect forbids

    // Of its hits
    float addDamageRate = 0;
    float addDamageRateProject = 0;
    float addEliteDamageRate = 0;
    float addOrdinaryDamageRate = 0;
    float addOtherDamage = 0;
    float addLastDamageRateChloris = 0;
    float noMissRate = 0;               // chance that a dodged hit lands after all
    float forceMissRate = 0;            // chance that a hit misses whatever else holds
    std::set<const Acts*> neverMisses;  // who sees to that; none: it may miss
    bool skillCriticalStrike = false;   // the last cast rolled a critical

    // Of hits on it
    float RangeUnitDamageReductionRate = 0;  // from ranged units; negative
    float MaxReturnValue = 0;                // of the damage that it reflects; 0: no limit
    float forceDamageZeroRate = 0;
    int AttackBlockProbability = 0;  // of 10000: attacks that bring statuses along come to nothing
    float pandaProtectionRate = 0;
    double firstReceiveDamageTime = 0;  // the game's seconds; 0: not yet

    float maxHpRate = 0;  // how far cures go above the full hit points
    float elementsLockHPRate = 0;
};

}  // namespace kelvrax
