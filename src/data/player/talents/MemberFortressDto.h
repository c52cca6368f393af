// What a slime brings into battle, talents, equipment, relics, artifacts and the town's buffs taken together. Whoever
// adds to it names the talent that does the same. It is made anew from its sources, never stored.
#pragma once

namespace kelvrax {

struct FortressRaise {  // by what does the same as a talent
    int talentId = 0;
    double amount = 0;
    bool isScale = false;
};

struct TowerTalent {  // what a slime's own skill adds to a finished talent
    int addType = 1;  // 1: so many percent
    double addCount = 0;
};

struct MemberFortressDto {
    // Attack
    double attack = 0, attackAddScale = 0, attackRange = 0, attackRangeAddScale = 0, attackSpeed = 0,
           attackSpeedAddScale = 0, criticalChance = 0, criticalMultiplier = 0, criticalResistance = 0,
           criticalResistanceAddScale = 0, targetCriticalResistance = 0, targetCriticalResistanceAddScale = 0,
           slowChance = 0, slowPower = 0, rangeDamageMultiplier = 0, doubleAttackChance = 0,
           doubleAttackDamagePercent = 0, multiAttackChance = 0, multiAttackTargetNumber = 0, splashChance = 0,
           splashDamageMultiplier = 0, splashTargetNumber = 0, stunChance = 0, stunTime = 0, knockBackChance = 0,
           deadHit = 0, deadHitAddScale = 0, skillCriticalChance = 0, skillCriticalMultiplier = 0, SeriousInjury = 0,
           SeriousInjuryAddScale = 0;
    // Survival
    double health = 0, healthAddScale = 0, regeneration = 0, regenerationInterval = 0, regenerationIntervalAddScale = 0,
           regenerationAddScale = 0, damageResistance = 0, dodgeChance = 0, damageReturnChance = 0,
           damageReturnMultiplier = 0, shieldHP = 0, shieldHPAddScale = 0, shieldSpawnTime = 0,
           shieldSpawnTimeAddScale = 0, lifeSteal = 0, extraDamageResistance = 0, shieldDamageResistance = 0;
    // Income in battle
    double coinBonuseachWave = 0, coinBonuseach50kills = 0, goldBonuseachWave = 0, goldBonuseach100kills = 0,
           goldBonusafterBossKilled = 0, discountofCoinPrice = 0;
    // Flame shrooms and dryads
    double flameShroomNumber = 0, flameShroomDamage = 0, flameShroomDamageAddScale = 0, flameShroomTime = 0,
           flameShroomStunTime = 0, dryadHP = 0, dryadHPAddScale = 0, dryadAttack = 0, dryadAttackAddScale = 0,
           dryadTime = 0, dryadDamageResistance = 0, dryadBindingTime = 0;
    // Dragons
    double ignazsFlameDamage = 0, ignazsFlameDamageAddScale = 0, ignazsFlameBurningDamage = 0,
           ignazsFlameBurningDamageAddScale = 0, burningTime = 0, burningTimeAddScale = 0, summonIgnazCD = 0,
           balagossFlameDamage = 0, balagossFlameDamageAddScale = 0, balagossCursePower = 0,
           balagossCursePowerAddScale = 0, balagossPoisonDamage = 0, balagossPoisonDamageAddScale = 0, curseTime = 0,
           curseTimeAddScale = 0, summonBalagossCD = 0, elvissFlameDamage = 0, elvissFlameDamageAddScale = 0,
           freezingTime = 0, freezingTimeAddScale = 0, summonElvisCD = 0;
    // Little slimes, and effects of control
    double littleSlimeNumber = 0, littleSlimeAttack = 0, littleSlimeAttackSpeed = 0, hitRate = 0, tenacity = 0;
    // Elements, and the last word on damage
    double criticalTenacityReductionRate = 0, slowTenacityReductionRate = 0, knockBackTenacityReductionRate = 0,
           stunTenacityReductionRate = 0, knockBackNumAddate = 0, elementsStunTime = 0, elementsShieldAvoRate = 0,
           elementsLockHPRate = 0, elementsHPLos = 0, elementsTriggerRate = 0, elementsReductionRate = 0,
           criticalDamageFinalRate = 0, noCriticalDamageFinalRate = 0;

    // A scale raises a value by that part of it. Talents that do nothing for it add nothing.
    void AddValue(int talentId, double value);
    void AddScale(int talentId, double scale);
    void Add(const FortressRaise& raise) {
        raise.isScale ? AddScale(raise.talentId, raise.amount) : AddValue(raise.talentId, raise.amount);
    }

    void SetValue(int talentId, double value) { AddValue(talentId, value - GetAttrByTalentId(talentId)); }

    double GetAttrByTalentId(int talentId) const;  // the value alone
    // A talent's own value, raised by all this. Times and the like rise by shares only in battles.
    double CombineAttribute(int talentId, double attribute) const;
    double CombineAttributeInGame(int talentId, double attribute, const TowerTalent* own = nullptr) const;
};

}  // namespace kelvrax
