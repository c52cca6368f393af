#include "battle/buffs/Buff.h"

#include <algorithm>
#include <cmath>

#include "battle/combat/CombatEntity.h"
#include "battle/combat/DamageAction.h"

namespace kelvrax {
namespace {

std::int64_t lastId = 0;

}  // namespace

Buff::Buff(const BuffKind& kind, const StatusConfigDto& request, CombatEntity& owner, CombatEntity* source)
    : kind_(kind),
      owner_(owner),
      source_(source ? source : &owner),
      id_(++lastId),
      begun_(owner.Now()),
      duration_(request.Duration) {
    ReadValues(request, false);
}

void Buff::ReadValues(const StatusConfigDto& request, bool again) {
    const EffectDataDto values[] = {
        {.Value = request.Value1,
         .Interval = request.Interval1,
         .IsSkillEffect = request.IsSkillEffect1,
         .IsCrit = request.IsCrit1,
         .ValueCalculateAction = request.ValueCalculateAction1},
        {.Value = request.Value2,
         .Interval = request.Interval2,
         .IsSkillEffect = request.IsSkillEffect2,
         .IsCrit = request.IsCrit2,
         .ValueCalculateAction = request.ValueCalculateAction2},
        {.Value = request.Value3,
         .Interval = request.Interval3,
         .IsSkillEffect = request.IsSkillEffect3,
         .IsCrit = request.IsCrit3,
         .ValueCalculateAction = request.ValueCalculateAction3},
    };
    for (int i = 0; i < 3; ++i) {
        const BuffEffectKind& kind = kind_.effects[i];
        if (values[i].Value == 0 || kind.effectId == 0 || (again && !effects_[i].kind)) continue;
        Effect& effect = effects_[i];
        if (!effect.kind) effect.lastTick = begun_;
        effect.kind = &kind;
        effect.data = values[i];
        effect.data.EffectId = kind.effectId;
        effect.data.Source = source_;
        effect.data.Owner = &owner_;
        if (kind.healthShare > 0)
            effect.data.Value = kind.healthShare * owner_.AttributeValue(AttributeType::HealthPointMax);
        if (kind.shieldShare > 0)
            effect.data.Value = kind.shieldShare * owner_.AttributeValue(AttributeType::ShieldValueMax);
    }
}

bool Buff::TryApply() {
    controls_ = owner_.TakenControls(kind_.controls);
    bool asked = kind_.controls != ActionControlType::None, applied = controls_ != ActionControlType::None;
    for (Effect& effect : effects_) {
        if (!effect.kind) continue;
        asked = true;
        if (Begin(effect)) applied = true;
    }
    return applied || !asked;  // some buffs are only there to be seen
}

bool Buff::Begin(Effect& effect) {
    using Does = BuffEffectKind::Does;
    if (effect.kind->does != Does::ChangesAttribute) return effect.kind->does != Does::Nothing;
    if (!owner_.Attributes()) return false;
    effect.modifier = std::make_shared<FloatModifier>(FloatModifier{effect.data.Value});
    owner_.Attributes()->GetNumeric(effect.kind->attribute).AddModifier(effect.kind->modifier, effect.modifier);
    if (effect.kind->attribute == AttributeType::ShieldValueMax) owner_.RefreshCurrentShield();
    return true;
}
void Buff::End(Effect& effect) {
    if (!effect.modifier) return;
    owner_.Attributes()->GetNumeric(effect.kind->attribute).RemoveModifier(effect.kind->modifier, effect.modifier);
    if (effect.kind->attribute == AttributeType::ShieldValueMax) owner_.RefreshCurrentShield();
}

double Buff::Act() {
    const double now = owner_.Now(), end = duration_ > 0 ? begun_ + duration_ : Never;
    if (now >= end) Remove();
    double next = end;
    for (Effect& effect : effects_) {
        if (expired_) break;  // a tick can end it
        if (!effect.Ticks()) continue;
        if (now >= effect.lastTick + effect.data.Interval) {
            effect.lastTick = now;
            Tick(effect);
        }
        next = std::min(next, effect.lastTick + effect.data.Interval);
    }
    return next;
}
void Buff::Tick(Effect& effect) {
    if (effect.data.ValueCalculateAction) effect.data.Value = effect.data.ValueCalculateAction();
    if (effect.kind->does == BuffEffectKind::Does::Hurts)
        DamageActionEx::Create(DamageSource::NewBuff, effect.data).ApplyDamage();
    else if (effect.kind->does == BuffEffectKind::Does::Cures)
        CureAction(effect.data.Source.Get(), &owner_, effect.data.Value, effect.kind->cureType).ApplyCure();
}

void Buff::Remove() {
    if (expired_) return;
    expired_ = true;
    for (Effect& effect : effects_) End(effect);
    if (controls_ != ActionControlType::None) owner_.RefreshActionControls();
}

float Buff::Age() const {
    return static_cast<float>(owner_.Now() - begun_);
}
void Buff::ResetDurationTimer() {
    begun_ = owner_.Now();
}

void Buff::ResetValue(const StatusConfigDto& request) {
    if (expired_) return;
    ReadValues(request, true);
    for (Effect& effect : effects_) {
        if (!effect.modifier || std::abs(effect.modifier->Value - effect.data.Value) < 1e-4f) continue;
        effect.modifier->Value = effect.data.Value;
        owner_.Attributes()->GetNumeric(effect.kind->attribute).UpdateModifier(effect.kind->modifier);
        if (effect.kind->attribute == AttributeType::ShieldValueMax) owner_.RefreshCurrentShield();
    }
}

}  // namespace kelvrax
