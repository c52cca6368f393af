// The attributes that a fighter has. Tables and texts know them by name or by number.
#pragma once

#include <cstdint>

#include "engine/record/Record.h"

namespace kelvrax {

NAMED_ENUM(AttributeType, None, SlimeLevel, ArtifactId, ArtifactLevel, HealthPointMin = 998, HealthPointMax,
           HealthPoint, Attack, Defense, AbilityPower, SpellResistance, SuckBlood, Tenacity, DodgeRate, HitRate,
           AvoRate, CureRate, Exhaust, SelfDamageRate, StunTime, SlowPowerRate, PoisonDamageRate, FinalCureRate,
           ExtraHealthPointMax, ExtraHealthPoint, BeforeSkillAttack, ExtraDamageResistance, AttackRange,
           RangeDamageMultiplier, ExtraDamageResistanceSefSkill, ExtraShieldDamageAvo, ExtraShieldValueMax,
           ExtraShieldValue, DamageResistance, FinalBloodRate, CriticalChance = 2001, MoveSpeed, AttackSpeed,
           CriticalMultiplier, CriticalResistance, CriticalDamageFinalRate, TargetCriticalResistanceRate,
           MultiAttackChance, MultiAttackTargetNumber, SplashChance, CriticalDamageFinalRateBySelf,
           NoCriticalDamageFinalRate, DeathResistance, HardenedSkin, SkillCriticalChance, SkillCriticalMultiplier,
           ShieldValue = 3001, ShieldValueMax, GoldShieldValue, GoldShieldValueMax, EyeShieldValue, EyeShieldValueMax,
           CauseDamage = 4001, FlameShroomDamage, ReturnDamage, ExtraDamageRate = 4005, DragonFlameDamage,
           ExtraSelfDamageRate = 4009, DragonEffectTime, DragonPoisonDamageRate, DragonEffectRate,
           HealthPointMaxHpRateByCure, BulletMoveSpeedRate, FlameShroomStunTime = 4016, MinMultiAttackTargetNumber,
           SpecialElementDamageTakenRate, FireElementDamageTakenRate, HealthBossChallengePoint = 6000)

// Where an attribute stands when all of them stand in a row
constexpr int AttributeIndex(AttributeType type) {
    const int number = static_cast<int>(type);
    return number < 998    ? number
           : number < 2001 ? number - 998 + 4
           : number < 3001 ? number - 2001 + 35
           : number < 4001 ? number - 3001 + 51
           : number < 6000 ? number - 4001 + 57
                           : 76;
}
inline constexpr int AttributeCount = 77;

// Those that are read by name; Attack is read apart.
// clang-format off
#define KELVRAX_ATTRIBUTES(A)                                                                                    \
    A(SlimeLevel) A(ArtifactId) A(ArtifactLevel) A(HealthPointMin) A(HealthPointMax) A(HealthPoint) A(SuckBlood) \
    A(Tenacity) A(DodgeRate) A(HitRate) A(AvoRate) A(CureRate) A(Exhaust) A(SelfDamageRate) A(StunTime)          \
    A(SlowPowerRate) A(PoisonDamageRate) A(FinalCureRate) A(ExtraHealthPointMax) A(ExtraHealthPoint)             \
    A(BeforeSkillAttack) A(ExtraDamageResistance) A(AttackRange) A(RangeDamageMultiplier)                        \
    A(ExtraDamageResistanceSefSkill) A(ExtraShieldDamageAvo) A(ExtraShieldValueMax) A(ExtraShieldValue)          \
    A(DamageResistance) A(FinalBloodRate) A(CriticalChance) A(MoveSpeed) A(AttackSpeed) A(CriticalMultiplier)    \
    A(CriticalResistance) A(CriticalDamageFinalRate) A(TargetCriticalResistanceRate) A(MultiAttackChance)        \
    A(MultiAttackTargetNumber) A(SplashChance) A(CriticalDamageFinalRateBySelf) A(NoCriticalDamageFinalRate)     \
    A(DeathResistance) A(HardenedSkin) A(SkillCriticalChance) A(SkillCriticalMultiplier) A(ShieldValue)          \
    A(ShieldValueMax) A(GoldShieldValue) A(GoldShieldValueMax) A(EyeShieldValue) A(EyeShieldValueMax)            \
    A(FlameShroomDamage) A(ReturnDamage) A(ExtraDamageRate) A(DragonFlameDamage) A(ExtraSelfDamageRate)          \
    A(DragonEffectTime) A(DragonPoisonDamageRate) A(DragonEffectRate) A(HealthPointMaxHpRateByCure)              \
    A(BulletMoveSpeedRate) A(FlameShroomStunTime) A(MinMultiAttackTargetNumber) A(SpecialElementDamageTakenRate) \
    A(FireElementDamageTakenRate) A(HealthBossChallengePoint)
// clang-format on

}  // namespace kelvrax
