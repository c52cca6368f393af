/*
 * Works out what a hit is worth before the target receives it and writes the result into the
 * DamageAction. Run starts from a base value chosen by the damage source, passes it through
 * exhaustion, defences, bonuses, criticals and elements, adds flat amounts, applies a hero's
 * protections and clamps the result. All steps work on the one running DamageValue, so moving a
 * step changes what it applies to. The attacker is the owner of the creator, while the caster is
 * the one behind an effect and may be null. A missed attack and damage turned into health both
 * leave early.
 */
#include "battle/combat/DamageCalculation.h"

#include <algorithm>
#include <cmath>

#include "battle/buffs/EffectDataDto.h"
#include "battle/buffs/StatusAbility.h"
#include "battle/combat/CombatContext.h"
#include "battle/combat/CombatTower.h"
#include "data/tables/enemies/EnemyData.h"
#include "engine/base/Clock.h"
#include "framework/RandomUtils.h"

namespace kelvrax {
namespace {

constexpr float Deadly = DamageAction::Deadly;
const std::string IgnoresAvoidance = "WorldEffect20IgnoreDamageReduce";  // too long to be made for each hit

bool Strikes(float chance) {
    // A chance of 0 or less fails without drawing a random number.
    return chance > 0 && RandomUtils::Chance(chance);
}
// Skills that never strike critically
constexpr bool NeverCritical(int skill) {
    return skill == 4007 || skill == 4105 || skill == 4005;
}

const CombatEntity* CasterOf(const DamageAction& hit) {
    // An effect counts for the one who placed it, which need not be the creator's owner. A buff
    // without a status has no caster, so caster_ has to be tested before use.
    if (hit.EffectDataDto) return hit.EffectDataDto->Source.Get();
    if (hit.DamageSource == DamageSource::Buff)
        return hit.Effect && hit.Effect->Status ? hit.Effect->Status->CreatorEntity() : nullptr;
    return hit.Creator->Owner();
}

}  // namespace

// Dereferences the target, the creator and its owner; DamageAction checks all three beforehand.
// The shot must have been taken by then as well, or shot_ is null.
DamageCalculation::DamageCalculation(DamageAction& hit)
    : hit_(hit),
      creator_(*hit.Creator),
      target_(*hit.Target),
      attacker_(*hit.Creator->Owner()),
      caster_(CasterOf(hit)),
      shot_(hit.shot_.get()) {}

void DamageCalculation::Run() {
    // Only custom damage may go past the shields.
    if (hit_.DamageSource != DamageSource::Custom) hit_.IsDirectHpDamage = false;
    // A miss skips the rest of the calculation, the Pre action points included, but
    // DamageAction::Apply carries on with a value of 0.
    if (hit_.DamageSource == DamageSource::Attack && !AttackLands()) return Miss();
    BaseValue();
    // Kept from before all scaling after this point, so that LifeSteal can tell by how much the
    // hit has grown or shrunk.
    base_ = hit_.DamageValue;
    Scale(1 - creator_.AttributeValue(AttributeType::Exhaust));
    if (target_.Attributes()) {
        Defences();
        Criticals();
    }
    Elements();
    if (target_.IsMonster() && hit_.DamageSource == DamageSource::Attack) AttackOnMonster();
    Additions();
    // Rolled after the additions, so that flat damage is wiped out too.
    if (Strikes(target_.forceDamageZeroRate)) {
        hit_.DamageValue = 0;
        hit_.IsForceDamageZero = true;
    }
    if (target_.IsHero()) ProtectedHero();
    // Comes after the last step that can make the value negative, infinite or NaN, and before
    // health, life steal and listeners use it.
    hit_.Clamp(hit_.HurtType == EnumAttackEnemy::DEADHIT || (shot_ && shot_->KillsAtOnce()));
    if (TurnsToHealth()) return;
    LifeSteal();
    // Listeners see the final value; what they change is not clamped again here.
    creator_.TriggerActionPoint(ActionPointType::PreCauseDamage, &hit_);
    target_.TriggerActionPoint(ActionPointType::PreReceiveDamage, &hit_);
}

bool DamageCalculation::AttackLands() {
    const bool heroOnMonster = target_.IsMonster() && attacker_.Tower();
    // The order sets the precedence: a forced dodge beats neverMisses, which in turn beats
    // forceMissRate and the ordinary dodge. Heroes have no ordinary dodge here.
    if (heroOnMonster && target_.TryTriggerForcedDodge()) return false;
    if (!attacker_.neverMisses.empty()) return true;
    if (Strikes(attacker_.forceMissRate)) return false;
    return !target_.IsMonster() || !Dodged();
}
bool DamageCalculation::Dodged() {
    // The shot's own hit rate wins unless it is 0. Accuracy above 1 eats into the dodge rate: a
    // DodgeRate of 0.3 against a hit rate of 1.1 leaves a chance of 0.2, and against 1.5 none at
    // all.
    const float hitRate =
        shot_ && shot_->hitRate != 0 ? shot_->hitRate : attacker_.AttributeValue(AttributeType::HitRate, 1);
    const float chance = TargetValue(AttributeType::DodgeRate) - (hitRate - 1);
    if (!Strikes(chance)) return false;
    // A successful dodge can still be overruled: with a noMissRate of 0.25 about a quarter of the
    // dodged hits land.
    return attacker_.noMissRate <= 0 || RandomUtils::NextFloat() > attacker_.noMissRate;
}
void DamageCalculation::Miss() {
    // Done for every miss of a hero's attack on a monster, whether it was forced or rolled.
    if (target_.IsMonster() && attacker_.Tower()) target_.ResetForcedDodgeChance();
    hit_.DamageValue = 0;
    hit_.HurtType = EnumAttackEnemy::MISS;
}

void DamageCalculation::BaseValue() {
    // DamageValue was set to 0 by DamageAction::Apply, so a skill, buff or tick without its data
    // is worth 0.
    switch (hit_.DamageSource) {
        case DamageSource::Attack:
            AttackValue();
            break;
        case DamageSource::Skill:
        case DamageSource::Buff:
            if (hit_.Effect) EffectValue(*hit_.Effect);
            break;
        case DamageSource::NewBuff:
            if (hit_.EffectDataDto) TickValue(*hit_.EffectDataDto);
            break;
        case DamageSource::SkillDeadHit:
            hit_.DamageValue = Deadly;
            hit_.HurtType = EnumAttackEnemy::DEADHIT;
            break;
        default:
            hit_.DamageValue = hit_.CustomDamageValue;
            break;
    }
}
void DamageCalculation::AttackValue() {
    // The first match decides: a shot's record, then a shot whose record is gone, then a monster's
    // prepared attack, then the plain Attack attribute.
    if (shot_) {
        BulletAttackMonster(*shot_);
    } else if (hit_.EntityId) {
        hit_.DamageValue = 0;  // a shot that has hit already
    } else if (creator_.FortressAttribute) {
        MonsterAttackTower(*creator_.FortressAttribute);
        hit_.CanSuckBlood = true;
    } else {
        hit_.DamageValue = creator_.AttributeValue(AttributeType::Attack);
    }
}

void DamageCalculation::BulletAttackMonster(const BulletAttribute& shot) {
    const float multiple = shot.multiple;
    const float damage = static_cast<float>(shot.damage) + static_cast<float>(shot.rangeDamage);
    const float second = static_cast<float>(shot.doubleAttackDamage);
    hit_.HurtType = shot.HurtType();
    hit_.IsCritical = shot.critical;
    hit_.IsMainEnemy = shot.isMainBullet;
    hit_.IsSplash = shot.isSplash;
    hit_.DeadHitByNyx = shot.deadHitByNyx;
    hit_.CanSuckBlood = shot.isMainBullet && !shot.deadHit;
    hit_.PassiveSkillDamage = multiple * static_cast<float>(shot.passiveSkillDamage);
    // The second shot is part of DamageValue and is also noted on its own for LifeSteal. Damage
    // 100, range damage 20, second shot 50 and multiple 2 give a DamageValue of 340, of which 100
    // is the second shot's.
    hit_.SecondBulletDamageValue = multiple * second;
    // A kill is not multiplied, which would turn the largest float into infinity.
    hit_.DamageValue = shot.KillsAtOnce() ? Deadly : multiple * (damage + second);
    // Called for non-critical shots too, so the tower gets false as well as true.
    if (CombatTower* tower = creator_.Tower())
        tower->setAttackEnemyCritical(hit_.HurtType == EnumAttackEnemy::CRITICAL);
    BulletRangeDamage(shot);

    // Reflection is taken from the shot's damage before the target's defences. A damageReturn of
    // 10, damage and second shot of 150, ReturnDamage 0.2 and damageResistance 0.5 give 10 + 150 *
    // 0.2 * 0.5 = 25; a MaxReturnValue of 20 cuts that to 20, and a multiple of 2 then makes it
    // 40.
    float reflected = hit_.DamageValue > 0 ? std::max(static_cast<float>(shot.damageReturn), 0.f) : 0;
    if (!shot.isReturnDamage)
        reflected += (damage + second) * TargetValue(AttributeType::ReturnDamage) *
                     (1 - static_cast<float>(shot.damageResistance));
    if (target_.MaxReturnValue > 0) reflected = std::min(reflected, target_.MaxReturnValue);
    hit_.DamageRetrunValue = reflected * multiple;
}

void DamageCalculation::BulletRangeDamage(const BulletAttribute& shot) {
    // Set before the early return, because it does not depend on the three flags.
    hit_.NeedEquipRangeDamageType = shot.needEquipRangeDamageType;
    if (!shot.needDianRangeDamage && !shot.needSSWaterAOERangeDamage && !shot.needSSJackAOERangeDamage) return;
    hit_.rangDamageCritical = Strikes(creator_.AttributeValue(AttributeType::SkillCriticalChance));
    // At most one kind of area damage is filled in, the first flag winning. A filled SSWater slot
    // also makes Additions add addOtherDamage.
    if (shot.needDianRangeDamage)
        hit_.RangeDamage(RangeDamageType::SSWynne) = shot.multiple * static_cast<float>(shot.dianRangeDamageValue);
    else if (shot.needSSWaterAOERangeDamage)
        hit_.RangeDamage(RangeDamageType::SSWater) = shot.multiple * static_cast<float>(shot.aoeRangeDamageValue);
    else
        hit_.RangeDamage(RangeDamageType::SSJack) = shot.multiple * shot.aoeSSJackRangeDamage;
}

void DamageCalculation::MonsterAttackTower(const FortressAttribute& attack) {
    hit_.IsCritical = attack.critical;
    if (attack.critical) hit_.HurtType = EnumAttackEnemy::CRITICAL;
    hit_.DamageValue = static_cast<float>(attack.damage);
    // A negative damageReturn is lifted to 0 before the sets of the target add their share.
    hit_.DamageRetrunValue = std::max(static_cast<float>(attack.damageReturn), 0.f);
    hit_.DamageToHealthData = attack.damageToHealthData;
    if (CombatTower* tower = target_.Tower()) hit_.DamageRetrunValue += tower->GetSetDamageReturnValue(creator_);
}

void DamageCalculation::EffectValue(const DamageOfEffect& effect) {
    hit_.DamageType = effect.DamageType;
    hit_.DamageValue = effect.Value;
    hit_.IsCritical = effect.IsCrit;
    // Skills leave their HurtType to Criticals, and the poison rate is for buffs alone.
    if (hit_.DamageSource == DamageSource::Skill) return;
    if (effect.IsCrit) hit_.HurtType = EnumAttackEnemy::CRITICAL;
    if (effect.Status && effect.Status->IsPoison()) Scale(attacker_.AttributeValue(AttributeType::PoisonDamageRate, 1));
}
void DamageCalculation::TickValue(const EffectDataDto& tick) {
    hit_.DamageValue = tick.Value;
    hit_.IsCritical = tick.IsCrit;
    if (tick.IsCrit) hit_.HurtType = EnumAttackEnemy::CRITICAL;
    if (tick.EffectId == EffectDataDto::Poison) Scale(attacker_.AttributeValue(AttributeType::PoisonDamageRate, 1));
}

void DamageCalculation::Defences() {
    float avoided = TargetValue(AttributeType::AvoRate);
    if (target_.IsMonster() && attacker_.HaveBuff(IgnoresAvoidance)) {  // not what makes it vulnerable
        // The buff takes up to 0.3 off the avoidance that lies above the lowered part. With an
        // AvoRate of 0.5 and a lowered part of -0.2 the result is -0.2 + (0.7 - 0.3) = 0.2; with
        // an AvoRate of 0 it stays at -0.2.
        const float vulnerable = target_.Attributes()->AvoRate().Lowered();
        avoided = vulnerable + std::max(avoided - vulnerable - 0.3f, 0.f);
    }
    // Capped at 1 so that avoidance cannot turn damage negative; a negative rate raises the
    // damage.
    Scale(1 - std::min(avoided, 1.f));
    if (TargetValue(AttributeType::ShieldValue) > 0) ReduceBy(TargetValue(AttributeType::ExtraShieldDamageAvo));
    ReduceBy(TargetValue(AttributeType::ExtraDamageResistance));
    Scale(1 - TargetValue(AttributeType::ExtraDamageResistanceSefSkill));
    if (CombatTower* tower = target_.Tower()) ReduceBy(tower->GetRelicDamageReduce(creator_));
}

// What the attacker adds against enemies, as a factor
float DamageCalculation::Increases() {
    if (!target_.IsMonster()) return 1;
    // These shares add up instead of multiplying: 0.2 in general, 0.3 against elites and 0.1 from
    // sets make 1.6.
    float factor = 1 + attacker_.addDamageRate;
    if (target_.monsterType == "Elite")
        factor += attacker_.addEliteDamageRate;
    else if (target_.monsterType == "Ordinary")
        factor += attacker_.addOrdinaryDamageRate;
    if (CombatTower* tower = attacker_.Tower())
        factor += tower->GetSetDamageRatio(attacker_) + tower->GetRelicDamageRatio(target_, hit_);
    return factor;
}
float DamageCalculation::ExtraDamageRate() const {
    if (!caster_) return 0;
    if (hit_.EffectDataDto && caster_ == &target_) return 0;  // nobody's curse: strong ones suffer no more from it
    const bool skill = hit_.DamageSource == DamageSource::Skill ||
                       (hit_.EffectDataDto && hit_.EffectDataDto->IsSkillEffect) ||
                       (hit_.DamageSource == DamageSource::Buff && hit_.Effect && hit_.Effect->IsSkillAdd);
    // For a skill the sets of the creator count, for other effects those of the caster.
    CombatTower* tower = (hit_.DamageSource == DamageSource::Skill ? &creator_ : caster_)->Tower();
    return caster_->AttributeValue(AttributeType::ExtraDamageRate) +
           (skill && tower ? tower->CasterSetDamagePercent() : 0);
}

void DamageCalculation::Criticals() {
    float factor = Increases();  // first: relics may make the hit critical, or the attacker stronger
    factor += ExtraDamageRate();
    float skillCritical = 1;
    const bool skill =
        hit_.DamageSource == DamageSource::CustomSkillCriticalStrike ||
        (hit_.DamageSource == DamageSource::Skill && hit_.Effect && !NeverCritical(hit_.Effect->SkillId));
    // Reads the flag on the creator, which DamageActionEx::Create sets for custom skill damage.
    if (skill && creator_.skillCriticalStrike) {
        skillCritical = 1 + creator_.AttributeValue(AttributeType::SkillCriticalMultiplier);
        hit_.HurtType = EnumAttackEnemy::CRITICAL;
        hit_.IsCritical = true;
    }
    // IsCritical may come from the shot, the effect, a relic in Increases or the lines above, so
    // it is tested only now.
    if (hit_.IsCritical) {
        Scale(attacker_.AttributeValue(AttributeType::CriticalDamageFinalRate, 1));
        // GrownCritical reads shot_ without a test of its own, so this condition must stay.
        if (target_.IsMonster() && shot_) Scale(1 + GrownCritical());
        Scale(1 - TargetValue(AttributeType::CriticalDamageFinalRateBySelf));
    } else {
        Scale(attacker_.AttributeValue(AttributeType::NoCriticalDamageFinalRate, 1));
    }
    // The bonuses count with or without a critical: a value of 100, a SkillCriticalMultiplier of
    // 0.5 and a factor of 1.6 give 240.
    hit_.DamageValue = factor * (skillCritical * hit_.DamageValue);
    Scale(1 + TargetValue(AttributeType::SelfDamageRate));
}
// Some criticals grow with the whole seconds since the target was first hit.
float DamageCalculation::GrownCritical() const {
    float grown = 0;
    if (shot_->needCriticalDamageByTime && target_.firstReceiveDamageTime != 0) {
        const double seconds = engine::Clock::Now() - target_.firstReceiveDamageTime;
        // Only the part that grows with time is capped. After 7.8 seconds at a rate of 0.05 it is
        // 7 * 0.05 = 0.35, which a maximum of 0.3 cuts to 0.3; a set bonus of 0.1 then makes 0.4.
        grown = std::min(shot_->criticalDamageByTimeRate * static_cast<float>(std::trunc(seconds)),
                         shot_->criticalDamageByTimeMaxRate);
    }
    return grown + shot_->criticalDamageByEquipSet;
}

void DamageCalculation::Elements() {
    // Without a caster the hit has no element, and the attacker's battle area is used.
    const EnumElement element = caster_ ? caster_->ElementType : EnumElement::None;
    const std::string& area = (caster_ ? *caster_ : attacker_).BattleAreaName();
    float more = CombatContext::ElementRelationHandler().GetElementRelationMultiplier(
        area, element, target_.ElementType, !target_.IsHero());
    if (target_.IsHero()) {
        // A hero's reductions join the element bonus in one sum: 0.2 for the element, -0.1 from
        // this call and -0.3 against ranged units scale the hit by 0.8.
        more += CombatContext::ElementRelationHandler().GetSlimeElementDamageReductionRate(target_.BattleAreaName(),
                                                                                           element);
        if (attacker_.IsRangedUnit) more += target_.RangeUnitDamageReductionRate;
    }
    Scale(1 + more);
    if (!target_.IsMonster()) return;
    if (element == EnumElement::Special)
        Scale(1 + std::max(TargetValue(AttributeType::SpecialElementDamageTakenRate), 0.f));
    else if (element == EnumElement::Fire)
        Scale(1 + std::max(TargetValue(AttributeType::FireElementDamageTakenRate), 0.f));
}

void DamageCalculation::AttackOnMonster() {
    Scale(1 + std::max(TargetValue(AttributeType::ExtraSelfDamageRate), 0.f));
    // This rate is the whole factor, so 1.2 means a fifth more; the next one is a share on top, so
    // 0.2 means the same.
    if (attacker_.addDamageRateProject > 0) Scale(attacker_.addDamageRateProject);
    if (attacker_.addLastDamageRateChloris > 0) Scale(1 + attacker_.addLastDamageRateChloris);
}
void DamageCalculation::Additions() {
    if (hit_.RangeDamage(RangeDamageType::SSWater)) hit_.DamageValue += std::max(attacker_.addOtherDamage, 0.f);
    // The shot's multiple is already in this amount, and none of the factors above touch it.
    hit_.DamageValue += std::max(hit_.PassiveSkillDamage, 0.f);
}

void DamageCalculation::ProtectedHero() {
    if (CombatTower* tower = target_.Tower()) {
        if (hit_.DamageSource == DamageSource::Attack) {
            if (const float left = tower->getImmortalAvatarDamage(); left > 0) {
                // Keeps the full amount before the avatar's share replaces it; this happens for
                // attacks only.
                hit_.DamageValuePermanent = hit_.DamageValue;
                Scale(left);
            }
        }
        // Changes the value in place, so the aegis below works on what the block has left.
        tower->GetDamageAfterBlock(hit_.DamageValue);
        if (const float left = tower->GetActive2Damage(hit_.DamageValue); left > 0) hit_.DamageValue = left;
        if (hit_.DamageSource == DamageSource::Buff && hit_.Effect && hit_.Effect->Status &&
            hit_.Effect->Status->Name == "PermanentImmortalAvatar") {
            // Goes back to the status's own value, undoing every factor, block and aegis before
            // it.
            hit_.DamageValue = hit_.Effect->Value;
            tower->UpdateDicStatusAbilityDamage(hit_);
        }
    }
    if (target_.pandaProtectionRate > 0 && hit_.DamageValue > 0 && target_.HaveBuff("PandaProtection")) {
        // The hit may only take health down to the protected share. With 1000 at most, a rate of
        // 0.2 and 500 left, a hit of 400 becomes 300. Below that share the result is negative, and
        // the clamp in Run makes it 0.
        const float kept = target_.CurrentHealth().MaxValue() * target_.pandaProtectionRate;
        hit_.DamageValue = std::min(hit_.DamageValue, target_.CurrentHealth().Value() - kept);
    }
}

bool DamageCalculation::TurnsToHealth() {
    if (!target_.IsHero() || !hit_.DamageToHealthData || hit_.DamageToHealthData->ConversionRatio <= 0 ||
        hit_.DamageValue <= 0)
        return false;
    // A hit of 300 with a ratio of 0.5 gives 150 health; returning true makes Run skip life steal
    // and the Pre action points.
    target_.AddHP(hit_.DamageValue * hit_.DamageToHealthData->ConversionRatio);
    return true;
}

// The second shot of a double attack earns nothing.
void DamageCalculation::LifeSteal() {
    const float rate = attacker_.AttributeValue(AttributeType::SuckBlood);
    // The test of base_ also keeps the division below from dividing by 0.
    if (!hit_.CanSuckBlood || hit_.DamageValue <= 0 || base_ <= 0 || rate <= 0) return;
    // The second shot's part is scaled as the whole hit was, then taken off. A base of 150 with 50
    // from the second shot that ends at 300 earns on 300 - 50 * 2 = 200; a rate of 0.1 and a
    // HardenedSkin of 0.5 leave 10.
    const float earning = hit_.DamageValue - hit_.SecondBulletDamageValue * (hit_.DamageValue / base_);
    hit_.BloodValue = std::max((1 - TargetValue(AttributeType::HardenedSkin)) * rate * earning, 0.f);
}

}  // namespace kelvrax
