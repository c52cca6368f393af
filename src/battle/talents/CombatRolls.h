// What a hero's shot does, and what an enemy's hit does to a hero: rolled when it begins, and carried out when it
// lands.
#pragma once

#include "battle/records/BulletAttribute.h"
#include "battle/records/FortressAttribute.h"
#include "battle/talents/BulletUtil.h"

namespace kelvrax {

class CombatEntity;

enum class ShotRules {
    Chapter,   // what a shot does besides damage is rolled once, and its first bullet carries it
    Champion,  // each bullet rolls all of it
    Boss       // of a boss challenge or a raid: nothing kills at once, holds, or hits others
};

struct ShotTarget {
    double tenacity = 0, criticalResistance = 0, deathResistance = 0;
    bool deadHitForbid = false;
    bool useTenacity = false;
};

struct ShotExtras {  // of single heroes and sets
    float criticalChance = 0;
    std::optional<float> secondCriticalChance = {};
    float areaDamage = 0;  // Jack's
    float hitRate = 0;     // in place of the hero's
    int bullets = 0;       // on top
};

BulletAttributeDto FindBulletAttrite(const MemberFortressDto& hero, CombatEntity& combatEntity,
                                     const ShotTarget& target, const ShotExtras& extras,
                                     ShotRules rules = ShotRules::Chapter);

struct EnemyBlow {
    double damage = 0;
    double attack = 0;  // of the enemy, for what is returned
    double hitRate = 0;
    EnemyAttackTowerDto dto = {};
    bool ignoreDodge = false, mustCritical = false;
};

struct HitHero {
    double dodge = 0, criticalResistance = 0, tenacity = 0;
    bool useTenacity = false;
    bool goldShield = false;                   // it stands before the other one
    double mainShield = 0, mainMaxHealth = 0;  // of the team's main slime
};

FortressAttribute FindFortressAttribute(const MemberFortressDto& hero, const EnemyBlow& blow, const HitHero& hit);
double CalculateDamageAfterReduction(const MemberFortressDto& hero, double monsterDamage, double armorPenetration,
                                     const HitHero& hit);

constexpr float FurthestRange = 34.5f;  // of any hero
SlimAttribute FindSlimAttribute(const MemberFortressDto& hero);
AllianceAttribute FindAllianceAttribute(const MemberFortressDto& main);
IncomeAttribute FindIncomeAttribute(const MemberFortressDto& main, bool gold);  // nobody earns gold in championships

}  // namespace kelvrax
