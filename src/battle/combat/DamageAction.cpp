/*
 * Takes one hit from the moment it is applied to the deaths it causes. The Create functions only
 * fill in fields; nothing happens until ApplyDamage, which claims the bullet's record, lets
 * DamageCalculation set the value, hands the hit to whoever bears it, and then settles reflection,
 * life steal, notifications, last stands and deaths. The steps talk to each other through the
 * fields of the action, so a step that sets DamageRetrunValue or BloodValue to 0 also switches off
 * the later steps that test it.
 */
#include "battle/combat/DamageAction.h"

#include <algorithm>
#include <cmath>

#include "battle/buffs/EffectDataDto.h"
#include "battle/combat/CombatEntity.h"
#include "battle/combat/CombatTower.h"
#include "battle/combat/DamageCalculation.h"
#include "battle/developer/GameTestData.h"
#include "battle/statistics/BattleStatistics.h"
#include "engine/base/Log.h"
#include "framework/RandomUtils.h"

namespace kelvrax {

float DamageAction::ApplyDamage() {
    try {
        // An exception skips the remaining steps but does not reach the caller, who gets the
        // DamageValue reached so far; what was already done to either side stays done.
        Apply();
    } catch (const std::exception& problem) {
        engine::Log::Exception("A hit ended early", problem);
    }
    return DamageValue;
}

void DamageAction::Apply() {
    // Comes before the checks, so a hit that is forbidden uses up its shot's record as well.
    TakeShot();
    DamageValue = 0;
    if (!Target || Forbidden()) return;
    PreProcess();
    const GameTestData& test = GameTestData::Now();
    if (Target->IsHero() ? test.isTowerAttackZero : test.isEnemyAttackZero) DamageValue = DamageRetrunValue = 0;
    if (CombatTower* tower = Target->Tower()) tower->NotifyTowerReceivePreDamage(*this);
    // From here on Target is the bearer: receiving, notifications, last stands and death are all
    // its own.
    Target = Target->GetBearerCombatEntity();  // reductions were those of the one that was hit
    if (!Target->Attributes()) return;
    if (IsDirectHpDamage)
        Target->ReceiveDamageOnlyHp(*this);
    else
        Target->ReceiveDamage(*this);
    Reflect();
    StealLife();
    PostProcess();
    // Must precede the death check, so that a hero saved here is not announced as dead.
    LastStands();
    if (Target->CheckDead()) AnnounceDeath(*Target, Creator);
    CombatEntity* owner = Creator ? Creator->Owner() : nullptr;
    if (DamageRetrunValue > 0 && owner && owner->CheckDead()) AnnounceDeath(*owner, Target);
}

void DamageAction::TakeShot() {
    if (!EntityId || !Creator) return;
    shot_ = Creator->BulletAttributeCompoent.TakeBulletAttribute(*EntityId);
}
bool DamageAction::Forbidden() const {
    const GameTestData& test = GameTestData::Now();
    // The test switch of the attacking side stops instant kills too, while HurtForbid below lets
    // them through.
    if (!(Target->IsHero() ? test.isEnemyCombat : test.isTowerCombat)) return true;
    return DamageSource != kelvrax::DamageSource::SkillDeadHit &&
           Shares(Target->TotalActionControlType() | Target->ActionControlTypeByWill, ActionControlType::HurtForbid);
}

void DamageAction::PreProcess() {
    // Without a creator or its owner the value stays 0, even if CustomDamageValue was set.
    if (Creator && Creator->Owner()) DamageCalculation(*this).Run();
}

// Instant kills multiply the largest number, so infinity and worse come up here.
void DamageAction::Clamp(bool kills) {
    // std::clamp hands NaN through, so it is replaced first. Deadly times 2 is infinity, which
    // clamps back to Deadly; infinity times 0 is NaN, which counts as Deadly for a kill and as 0
    // otherwise.
    if (std::isnan(DamageValue)) DamageValue = kills ? Deadly : 0;
    DamageValue = std::clamp(DamageValue, 0.f, Deadly);
}

void DamageAction::Reflect() {
    CombatEntity* owner = Creator ? Creator->Owner() : nullptr;
    if (DamageRetrunValue <= 0 || !owner || !owner->Attributes() ||
        Shares(owner->TotalActionControlType(), ActionControlType::HurtForbid)) {
        // The zero also keeps Apply from checking the owner for a death by reflection.
        DamageRetrunValue = 0;
        return;
    }
    owner->ReceiveReturnDamage(*this);
}
void DamageAction::StealLife() {
    CombatEntity* thief = Creator ? Creator->BloodOwner() : nullptr;
    if (!thief || !thief->Attributes()) BloodValue = 0;
    if (BloodValue <= 0) return;
    thief->BloodHPCure(*this);
    thief->BloodGoldShieldCure(*this);
}

void DamageAction::PostProcess() {
    CombatEntity* thief = Creator ? Creator->BloodOwner() : nullptr;
    CombatEntity* owner = Creator ? Creator->Owner() : nullptr;
    // Listeners of PostReceiveCure get a DamageAction here, but a CureAction from
    // CureAction::ApplyCure.
    if (BloodValue > 0 && thief) thief->TriggerActionPoint(ActionPointType::PostReceiveCure, this);
    if (owner) owner->TriggerActionPoint(ActionPointType::PostCauseDamage, this);
    Target->TriggerActionPoint(ActionPointType::PostReceiveDamage, this);
}

void DamageAction::LastStands() {
    if (!Target->IsHero() || !Target->CheckDead()) return;
    if (CombatTower* tower = Target->Tower()) tower->DoHukaThunderBodyEnd();
    if (!Target->CheckDead()) return;
    // Training saves the hero without a roll; elsewhere elementsLockHPRate is the chance.
    if (FastTravelController::IsTraining || RandomUtils::Chance(Target->elementsLockHPRate)) Target->SuoHP1();
}

void DamageAction::AnnounceDeath(CombatEntity& dead, CombatEntity* killer) {
    dead.PublishDead({dead.IsMonster() && killer ? killer->towerId : EnumTowerId::None});
    if (!dead.IsMonster() || dead.IsPostSlimeKill) return;
    // Set before the listeners run, so that a further hit on the same monster from one of them
    // does not credit the kill twice.
    dead.IsPostSlimeKill = true;
    if (killer && killer->Owner()) killer->Owner()->TriggerActionPoint(ActionPointType::PostSlimeKillEnemy, this);
}

DamageActionEx DamageActionEx::Create(CombatEntity* creator, CombatEntity* target, ShotId shot) {
    DamageActionEx hit(creator, target);
    hit.EntityId = shot;
    return hit;
}
DamageActionEx DamageActionEx::Create(CombatEntity* creator, CombatEntity* target, kelvrax::AttackTargetType type) {
    DamageActionEx hit(creator, target);
    hit.AttackTargetType = type;
    return hit;
}
DamageActionEx DamageActionEx::Create(CombatEntity* creator, CombatEntity* target, float value) {
    return Create(creator, target, value, kelvrax::DamageSource::Custom);
}
DamageActionEx DamageActionEx::Create(CombatEntity* creator, CombatEntity* target, float value, bool skillCritical) {
    // The critical is stored on the creator, not in the hit, so apply the hit before creating
    // another one for the same creator.
    if (creator) creator->skillCriticalStrike = skillCritical;
    return Create(creator, target, value, kelvrax::DamageSource::CustomSkillCriticalStrike);
}
DamageActionEx DamageActionEx::Create(CombatEntity* creator, CombatEntity* target, float value,
                                      kelvrax::DamageSource source) {
    DamageActionEx hit(creator, target);
    hit.DamageSource = source;
    hit.CustomDamageValue = value;
    return hit;
}
DamageActionEx DamageActionEx::Create(kelvrax::DamageSource source, const kelvrax::EffectDataDto& effect) {
    DamageActionEx hit(effect.Source.Get(), effect.Owner);
    hit.DamageSource = source;
    // Only the pointer is kept, so the effect has to outlive the hit.
    hit.EffectDataDto = &effect;
    return hit;
}
DamageActionEx DamageActionEx::CreateDirectHp(CombatEntity* creator, CombatEntity* target, float value, bool direct) {
    DamageActionEx hit = Create(creator, target, value);
    // Works because the source is Custom; DamageCalculation::Run clears the flag for other
    // sources.
    hit.IsDirectHpDamage = direct;
    return hit;
}

}  // namespace kelvrax
