/*
 * Carries one stack through its life. The constructor reads the request's values into up to three
 * effects, TryApply puts their modifiers and controls on the owner, Act ticks or ends them as time
 * goes on, and Remove takes modifiers and controls back. A modifier is shared between the effect
 * here and the owner's numeric, so ResetValue can change it in place and End can name the one to
 * take away.
 */
#include "battle/buffs/Buff.h"

#include <algorithm>
#include <cmath>

#include "battle/combat/CombatEntity.h"
#include "battle/combat/DamageAction.h"

namespace kelvrax {
namespace {

std::int64_t lastId = 0;

// One of the three values that a request brings, with what belongs to it
struct Slot {
    float StatusConfigDto::*value;
    float StatusConfigDto::*interval;
    bool StatusConfigDto::*isSkillEffect;
    bool StatusConfigDto::*isCrit;
    std::function<float()> StatusConfigDto::*calculate;
};
// Row i belongs to kind.effects[i], so the order here must stay that of the effects.
constexpr Slot Slots[] = {
    {&StatusConfigDto::Value1, &StatusConfigDto::Interval1, &StatusConfigDto::IsSkillEffect1, &StatusConfigDto::IsCrit1,
     &StatusConfigDto::ValueCalculateAction1},
    {&StatusConfigDto::Value2, &StatusConfigDto::Interval2, &StatusConfigDto::IsSkillEffect2, &StatusConfigDto::IsCrit2,
     &StatusConfigDto::ValueCalculateAction2},
    {&StatusConfigDto::Value3, &StatusConfigDto::Interval3, &StatusConfigDto::IsSkillEffect3, &StatusConfigDto::IsCrit3,
     &StatusConfigDto::ValueCalculateAction3},
};

}  // namespace

Buff::Buff(const BuffKind& kind, const StatusConfigDto& request, CombatEntity& owner, CombatEntity* source)
    : kind_(kind),
      owner_(owner),
      source_(source ? source : &owner),
      id_(++lastId),
      begun_(owner.Now()),
      duration_(request.Duration),
      takesHealth_(request.TakesHealth) {
    ReadValues(request, false);
    const auto hurts = [](const Effect& effect) {
        return effect.kind && effect.kind->does == BuffEffectKind::Does::Hurts;
    };
    // A hold is taken for a timed buff of another fighter that hurts; one without an end would
    // keep its source held until somebody removed it.
    if (duration_ > 0 && source_.Get() != &owner_ && std::ranges::any_of(effects_, hurts)) hold_ = source_->Hold();
}

void Buff::ReadValues(const StatusConfigDto& request, bool again) {
    for (int i = 0; i < 3; ++i) {
        const Slot& slot = Slots[i];
        const BuffEffectKind& kind = kind_.effects[i];
        Effect& effect = effects_[i];
        // A value of 0 marks an unused slot, and on a second reading it leaves the old data as
        // they are. An effect that wasn't there at first isn't added later, since Begin runs from
        // TryApply alone.
        if (request.*slot.value == 0 || kind.effectId == 0 || (again && !effect.kind)) continue;
        // The first tick is due one interval after the start: begun at 10 with an interval of 2,
        // at 12. A second reading keeps lastTick, so new values don't delay the next tick.
        if (!effect.kind) effect.lastTick = begun_;
        effect.kind = &kind;
        effect.data = {.EffectId = kind.effectId,
                       .Source = source_,
                       .Owner = &owner_,
                       .Value = request.*slot.value,
                       .Interval = request.*slot.interval,
                       .IsSkillEffect = request.*slot.isSkillEffect,
                       .IsCrit = request.*slot.isCrit,
                       .ValueCalculateAction = request.*slot.calculate};
        // A share replaces the request's value, by the maximum of this moment: 0.05 of 2000 hit
        // points gives 100.
        if (kind.healthShare > 0)
            effect.data.Value = kind.healthShare * owner_.AttributeValue(AttributeType::HealthPointMax);
        if (kind.shieldShare > 0)
            effect.data.Value = kind.shieldShare * owner_.AttributeValue(AttributeType::ShieldValueMax);
    }
}

bool Buff::TryApply() {
    controls_ = owner_.TakenControls(kind_.controls);
    // asked tells whether the buff wanted anything, applied whether any of it took hold. If it
    // just forbids moving and the owner's immunity strips that, applied stays false and the buff
    // is refused.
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
    // Leaves modifier empty, so End has nothing to take back and ResetValue doesn't give the
    // health again.
    if (effect.kind->attribute == AttributeType::HealthPoint) {
        GiveHealth(effect);
        return true;
    }
    effect.modifier = std::make_shared<FloatModifier>(FloatModifier{effect.data.Value});
    owner_.Attributes()->GetNumeric(effect.kind->attribute).AddModifier(effect.kind->modifier, effect.modifier);
    if (effect.kind->attribute == AttributeType::ShieldValueMax)
        owner_.RefreshCurrentShield(effect.modifier->Value < 0);
    if (effect.kind->attribute == AttributeType::HealthPointMax && takesHealth_) {
        HealthPoint health = owner_.CurrentHealth();
        if (health.Value() > health.MaxValue()) health.Minus(health.Value() - health.MaxValue());
    }
    return true;
}
// What is left of the hit points changes once: a lasting bonus would make each hit take more, and each cure give more.
void Buff::GiveHealth(const Effect& effect) {
    const bool isShare = effect.kind->modifier == ModifierType::FinalPctAdd;
    HealthPoint health = owner_.CurrentHealth();
    health.Add(effect.data.Value * (isShare ? health.Value() / 100 : 1));
}
void Buff::End(Effect& effect) {
    if (!effect.modifier) return;
    owner_.Attributes()->GetNumeric(effect.kind->attribute).RemoveModifier(effect.kind->modifier, effect.modifier);
    if (effect.kind->attribute == AttributeType::ShieldValueMax)
        owner_.RefreshCurrentShield(effect.modifier->Value < 0);
}

double Buff::Act() {
    const double now = owner_.Now(), end = duration_ > 0 ? begun_ + duration_ : Never;
    // The end comes before the ticks, so a tick due in the same frame is dropped: with a duration
    // of 6 and an interval of 2, ticks come after about 2 and 4 seconds, and at 6 it just ends.
    if (now >= end) Remove();
    double next = end;
    for (Effect& effect : effects_) {
        if (expired_) break;  // a tick can end it
        if (!effect.Ticks()) continue;
        if (now >= effect.lastTick + effect.data.Interval) {
            // Counts from now, not from the time it was due, so a late frame shifts the later
            // ticks and isn't made up for.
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
    // Must be set before the refresh below, because Controls() gives None for an expired buff and
    // the owner would otherwise count these controls again. It also makes a second Remove do
    // nothing.
    expired_ = true;
    for (Effect& effect : effects_) End(effect);
    if (controls_ != ActionControlType::None) owner_.RefreshActionControls();
}

// Also works after Remove, which keeps the modifier pointer; BuffAbility asks just before it
// erases an expired buff.
bool Buff::RaisesHealth() const {
    return std::ranges::any_of(effects_, [](const Effect& effect) {
        return effect.modifier && effect.kind->attribute == AttributeType::HealthPointMax && effect.modifier->Value > 0;
    });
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
        // The numeric holds this same modifier, so it is changed first and the numeric told
        // afterwards. Hurts and cures have no modifier and find their new value in data at the
        // next tick.
        effect.modifier->Value = effect.data.Value;
        owner_.Attributes()->GetNumeric(effect.kind->attribute).UpdateModifier(effect.kind->modifier);
        if (effect.kind->attribute == AttributeType::ShieldValueMax)
            owner_.RefreshCurrentShield(effect.modifier->Value < 0);
    }
}

}  // namespace kelvrax
