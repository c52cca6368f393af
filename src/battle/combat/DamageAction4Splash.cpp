/*
 * Applies the splash part of a shot to one enemy through a shorter path than DamageAction::Apply,
 * without reflection, life steal or last stands. PreProcess builds the value from the shot's
 * record, which is held by reference and must outlive the action; the bearer then receives it and
 * a death is announced.
 */
#include "battle/combat/DamageAction4Splash.h"

#include <algorithm>

#include "battle/combat/CombatContext.h"
#include "battle/combat/CombatTower.h"

namespace kelvrax {

float DamageAction4Splash::ApplyDamage() {
    IsSplash = true;
    HurtType = EnumAttackEnemy::ATTACK;
    if (!Target || !Target->Attributes()) return 0;
    // When PreProcess returns early the value is still 0, and the target receives that.
    PreProcess();
    Target = Target->GetBearerCombatEntity();
    Target->ReceiveDamage(*this);
    if (DamageValue > 0) Target->TriggerActionPoint(ActionPointType::PostReceiveDamage, this);
    if (Target->CheckDead()) AnnounceDeath(*Target, Creator);
    return DamageValue;
}

void DamageAction4Splash::PreProcess() {
    const CombatEntity* attacker = Creator ? Creator->Owner() : nullptr;
    if (!attacker ||
        Shares(Target->TotalActionControlType() | Target->ActionControlTypeByWill, ActionControlType::HurtForbid))
        return;
    // Bonuses are summed before they multiply: 0.2 in general and 0.3 against elites make 1.5, so
    // 200 damage against an AvoRate of 0.25 gives 150 * 1.5 = 225.
    float factor = 1 + attacker->addDamageRate;
    if (Target->monsterType == "Elite")
        factor += attacker->addEliteDamageRate;
    else if (Target->monsterType == "Ordinary")
        factor += attacker->addOrdinaryDamageRate;
    if (CombatTower* tower = attacker->Tower()) factor += tower->GetSetDamageRatio(*attacker);
    factor += attacker->AttributeValue(AttributeType::ExtraDamageRate);

    DamageValue = static_cast<float>(splash_.damage) * (1 - Creator->AttributeValue(AttributeType::Exhaust)) *
                  (1 - std::min(Target->AttributeValue(AttributeType::AvoRate), 1.f)) * factor;
    DamageValue *= 1 + CombatContext::ElementRelationHandler().GetElementRelationMultiplier(
                           attacker->BattleAreaName(), attacker->ElementType, Target->ElementType, attacker->IsHero());
    if (attacker->addDamageRateProject > 0) DamageValue *= attacker->addDamageRateProject;
    if (attacker->addLastDamageRateChloris > 0) DamageValue *= 1 + attacker->addLastDamageRateChloris;
    if (splash_.needSSWaterAOERangeDamage) DamageValue += std::max(attacker->addOtherDamage, 0.f);
    // Added after the factors, so none of them scales it.
    DamageValue += std::max(static_cast<float>(splash_.passiveSkillDamage), 0.f);
    Clamp(false);
    Creator->TriggerActionPoint(ActionPointType::PreCauseDamage, this);
    Target->TriggerActionPoint(ActionPointType::PreReceiveDamage, this);
}

}  // namespace kelvrax
