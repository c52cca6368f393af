#include "battle/buffs/Buff.h"

#include <cmath>
#include <limits>

#include "battle/combat/CombatEntity.h"
#include "battle/combat/DamageAction.h"

namespace kelvrax {
namespace {

std::int64_t lastId = 0;

}  // namespace

Buff::Buff(const BuffKind& kind, const StatusConfigDto& request, CombatEntity& owner, CombatEntity* source)
    : duration_(request.Duration), kind_(kind), owner_(owner), source_(source ? source : &owner), id_(++lastId) {
    ReadValues(request, false);
    Plan();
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
        effect.kind = &kind;
        effect.data = values[i];
        effect.data.EffectId = kind.effectId;
        effect.data.Source = source_;
        effect.data.Owner = &owner_;
        if (kind.healthShare > 0) effect.data.Value = kind.healthShare * owner_.CurrentHealth().MaxValue();
        if (kind.shieldShare > 0) effect.data.Value = kind.shieldShare * owner_.CurrentShield().MaxValue();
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

void Buff::Plan() {
    next_ = duration_ > 0 ? begun_ + duration_ : std::numeric_limits<double>::infinity();
    for (const Effect& effect : effects_)
        if (effect.Ticks()) next_ = std::min(next_, effect.lastTick + effect.data.Interval);
}
void Buff::Act() {
    if (expired_) return;
    if (duration_ > 0 && Timer() >= duration_) return Remove();
    for (Effect& effect : effects_) {
        if (!effect.Ticks() || age_ < effect.lastTick + effect.data.Interval) continue;
        effect.lastTick = age_;
        Tick(effect);
        if (expired_) return;  // the tick has ended it
    }
    Plan();
}
void Buff::AddDuration(float seconds) {
    if (expired_ || duration_ <= 0) return;
    duration_ += seconds;
    Plan();
}
void Buff::ResetDurationTimer() {
    begun_ = age_;
    Plan();
}
void Buff::ResetDurationValue(float seconds) {
    duration_ = seconds;
    ResetDurationTimer();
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

void Buff::ResetValue(const StatusConfigDto& request) {
    if (expired_) return;
    ReadValues(request, true);
    Plan();
    for (Effect& effect : effects_) {
        if (!effect.modifier || std::abs(effect.modifier->Value - effect.data.Value) < 1e-4f) continue;
        effect.modifier->Value = effect.data.Value;
        owner_.Attributes()->GetNumeric(effect.kind->attribute).UpdateModifier(effect.kind->modifier);
        if (effect.kind->attribute == AttributeType::ShieldValueMax) owner_.RefreshCurrentShield();
    }
}

}  // namespace kelvrax
