// What the battle reads of the player's heroes while it runs. The talent control fills these from the stored fortress
// records, when a battle starts and whenever those change.
#pragma once

#include <optional>

namespace kelvrax {

struct SlimAttribute {
    double attack = 0;
    double attackSpeed = 0;
    double attackRange = 0;
    double AttackRange() const { return attackRange == 0 ? 18 : attackRange; }
    double hitRate = 0;
    double health = 0;
    double regeneration = 0;
    double shieldHP = 0;
    double shieldSpawnTime = 0;
    double tenacity = 0;
    double suckBlood = 0;
    double dodgeRate = 0;
    double cureRate = 0;
    double damageResistance = 0;
    double extraDamageResistance = 0;
    double criticalResistance = 0;
    double targetCriticalResistanceRate = 0;
    double criticalDamageFinalRate = 0;
    double noCriticalDamageFinalRate = 0;
    double MultiAttackChance = 0;
    double MultiAttackTargetNumber = 0;
    double CriticalChance = 0;
    double CriticalMultiplier = 0;
    double RangeDamageMultiplier = 0;
    double SplashChance = 0;
    double SeriousInjury = 0;
    double SkillCriticalChance = 0;
    double SkillCriticalMultiplier = 0;
};

struct SkillAttribute {
    double skillCriticalChance = 0;  // share of 1
    double skillCriticalMultiplier = 0;
};

// Of those that a hero summons
struct AllianceAttribute {
    double flameShroomNumber = 0;
    double flameShroomDamage = 0;
    double flameShroomTime = 0;
    double flameShroomStunTime = 0;
    double dryadHP = 0;
    double dryadTime = 0;
    double dryadAttack = 0;
    double dryadDamageResistance = 0;
    double dryadBindingTime = 0;
    double ignazsFlameDamage = 0;
    double ignazsFlameBurningDamage = 0;
    double burningTime = 0;
    double summonIgnazCD = 0;
    double balagossFlameDamage = 0;
    double balagossCursePower = 0;
    double balagossPoisonDamage = 0;
    double curseTime = 0;
    double summonBalagossCD = 0;
    double elvissFlameDamage = 0;
    double freezingTime = 0;
    double summonElvisCD = 0;
};

struct IncomeAttribute {
    double coinBonuseachWave = 0;
    double coinBonuseach50kills = 0;
    double goldBonuseachWave = 0;
    double goldBonuseach100kills = 0;
    double goldBonusafterBossKilled = 0;
    double discountofCoinPrice = 0;
};

// What an enemy's attacks on heroes have beyond their damage
struct EnemyAttackTowerDto {
    double CriticalRate = 0;
    double CriticalMultiplier = 0;
    double SplashRate = 0;
    double SplashMultiplier = 0;
    double BaseCriticalMultiplier = 0;  // as its level says
    double BaseCriticalRate = 0;
    double ArmorPenetration = 0;
};

// A share of the damage that heals the hero who takes it
struct DamageToHealthData {
    float ConversionRatio = 0;
};

// An enemy's attack on a hero, rolled before it is carried out. The enemy's combat entity holds it meanwhile.
struct FortressAttribute {
    bool dodge = false;
    bool critical = false;
    bool damageResistance = false;
    double damage = 0;
    double damageReturn = 0;
    std::optional<DamageToHealthData> damageToHealthData;
    double elementsLockHPRate = 0;
};

}  // namespace kelvrax
