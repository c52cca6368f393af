#include "battle/abilities/AbilityEffect.h"

#include <cmath>
#include <utility>

#include "battle/abilities/Ability.h"
#include "battle/abilities/AddStatusAction.h"
#include "battle/abilities/SkillLevelValues.h"
#include "battle/combat/CombatEntity.h"
#include "battle/combat/CombatTower.h"
#include "battle/combat/DamageAction.h"
#include "engine/base/Log.h"

namespace kelvrax {
namespace {

// What the formulas of damage may name; each holds one of them.
constexpr std::pair<const char*, AttributeType> DamageNames[] = {
    {"自身攻击力", AttributeType::Attack},
    {"自身技能前攻击力", AttributeType::BeforeSkillAttack},
    {"FlameShroomDamage", AttributeType::FlameShroomDamage},
    {"DragonFlameDamage", AttributeType::DragonFlameDamage},
};
constexpr const char* ShareOfTarget = "目标最高生命百分比";

float ToHundredths(double value) {
    return static_cast<float>(std::nearbyint(value * 100) / 100);
}

}  // namespace

float AbilityEffect::GetDamageValue() const {
    if (CustomDamageValue > 0) return CustomDamageValue;
    const EffectFormula& formula = std::get<DamageEffect>(config_->Kind).DamageValueFormula;
    if (formula.IsEmpty()) engine::Log::Error("DamageValueFormula is empty");
    const CombatEntity* owner = ability_.OwnerEntity();
    EffectValues values = ability_.Params;
    for (const auto& [name, attribute] : DamageNames) {
        if (!formula.Uses(name) || !owner) continue;
        values[name] = owner->AttributeValue(attribute);
        return ToHundredths(formula.Value(values));
    }
    if (!formula.Uses(ShareOfTarget)) return ToHundredths(formula.Value(values));
    values[ShareOfTarget] = 1;
    return BoomerMaxHp * ToHundredths(formula.Value(values));
}
float AbilityEffect::GetCureValue() const {
    if (CustomCureValue > 0) return CustomCureValue;
    EffectValues values = ability_.Params;
    if (const CombatEntity* owner = ability_.OwnerEntity()) {
        values["生命值上限"] = owner->AttributeValue(AttributeType::HealthPointMax);
        values["护盾值上限"] = owner->AttributeValue(AttributeType::ShieldValueMax);
    }
    return ToHundredths(std::get<CureEffect>(config_->Kind).CureValueFormula.Value(values));
}

void AbilityEffect::AssignEffect(CombatEntity& target) {
    CombatEntity* owner = ability_.OwnerEntity();
    if (!owner) return;
    EffectAssignAction assignment(ability_, *this, owner, &target);
    std::visit([&](const auto& effect) { Apply(effect, assignment); }, config_->Kind);
    owner->TriggerActionPoint(ActionPointType::AssignEffect, &assignment);
    target.TriggerActionPoint(ActionPointType::ReceiveEffect, &assignment);
}

void AbilityEffect::Apply(const DamageEffect& effect, EffectAssignAction& assignment) {
    DamageAction hit(assignment.Creator, assignment.Target);
    hit.SourceAssignAction = &assignment;
    hit.DamageSource = ability_.GetDamageSource();
    hit.Effect = DamageOfEffect{
        .Value = GetDamageValue(), .DamageType = effect.DamageType, .IsCrit = isCrit, .IsSkillAdd = isSkillAdd};
    ability_.Describe(*hit.Effect);
    hit.ApplyDamage();
}
void AbilityEffect::Apply(const CureEffect& effect, EffectAssignAction& assignment) {
    const bool self = config_->AddSkillEffectTargetType == AddSkillEffetTargetType::Self;
    CureAction cure(assignment.Creator, self ? assignment.Creator : assignment.Target, GetCureValue(), effect.CureType);
    cure.SourceAssignAction = &assignment;
    cure.ApplyCure();
}
void AbilityEffect::Apply(const AddStatusEffect& effect, EffectAssignAction& assignment) {
    AddStatusEffect now = effect;
    CombatEntity& owner = *assignment.Creator;
    if (effect.SecondsOfOwner != AttributeType::None)
        now.Duration = static_cast<int>(owner.AttributeValue(effect.SecondsOfOwner) * 1000);
    if (effect.HeldByCaster && owner.Tower())
        now.Duration =
            static_cast<int>(static_cast<float>(now.Duration) * (1 + owner.Tower()->CasterSetControlPercent()));
    AddStatusAction action(assignment.Creator, assignment.Target, std::move(now));
    action.SourceAssignAction = &assignment;
    action.ApplyAddStatus();
}

double AbilityEffect::Value(const AttributeModifyEffect& effect) const {
    if (effect.GrowthSkillId == 0) return effect.NumericValue.Value(ability_.Params);
    const CombatEntity* owner = ability_.OwnerEntity();
    if (!owner || owner->towerLevel < 1) return 0;
    const auto level = FindSkillLevelValues(effect.GrowthSkillId, effect.GrowthSkillId,
                                            static_cast<float>(owner->towerLevel), owner->starLevel);
    return level ? level->Get("param2") : 0;
}
void AbilityEffect::EnableEffect() {
    const auto* change = std::get_if<AttributeModifyEffect>(&config_->Kind);
    AttributeComponent* attributes = ability_.ParentEntity().Attributes();
    if (change && attributes && !modifier_) {
        modifier_ = std::make_shared<FloatModifier>(FloatModifier{static_cast<float>(Value(*change))});
        attributes->GetNumeric(change->AttributeType).AddModifier(change->ModifyType, modifier_);
    }
    if (config_->Instant && !change) AssignEffect(ability_.ParentEntity());
}
void AbilityEffect::DisableEffect() {
    if (!modifier_) return;
    const auto& change = std::get<AttributeModifyEffect>(config_->Kind);
    ability_.ParentEntity()
        .Attributes()
        ->GetNumeric(change.AttributeType)
        .RemoveModifier(change.ModifyType, std::exchange(modifier_, nullptr));
}

}  // namespace kelvrax
