// One stack of a buff on a fighter. It changes attributes and forbids actions from Apply to Remove, and hurts or cures
// at each of its ticks.
#pragma once

#include <array>
#include <limits>
#include <memory>

#include "battle/buffs/BuffKind.h"
#include "battle/buffs/EffectDataDto.h"
#include "battle/combat/StatusConfigDto.h"

namespace kelvrax {

class Buff {
public:
    Buff(const BuffKind& kind, const StatusConfigDto& request, CombatEntity& owner, CombatEntity* source);

    static constexpr double Never = std::numeric_limits<double>::infinity();

    bool TryApply();  // false: there is nothing that it could do here
    double Act();     // ends or ticks if it is time to; returns when it has to be asked again, by its owner's clock
    void Remove();    // undone at once; the list lets go of it with the next frame
    void ResetValue(const StatusConfigDto& request);

    const std::string& BuffName() const { return kind_.name; }
    std::int64_t BuffId() const { return id_; }
    CombatEntity* GetSource() const { return source_.Get(); }
    bool IsExpired() const { return expired_; }
    ActionControlType Controls() const { return expired_ ? ActionControlType::None : controls_; }

    float GetValue() const { return effects_[0].data.Value; }  // the first of its three
    float GetDuration() const { return duration_; }            // seconds; 0: until it is removed
    float GetDurationPercent() const { return duration_ > 0 ? Age() / duration_ : 0; }
    float GetRemainingDuration() const { return duration_ > Age() ? duration_ - Age() : 0; }
    bool RaisesHealth() const;  // how many hit points its owner may have
    void AddDuration(float seconds) {
        if (!expired_ && duration_ > 0) duration_ += seconds;
    }
    void ResetDurationTimer();
    void ResetDurationValue(float seconds) {
        duration_ = seconds;
        ResetDurationTimer();
    }

private:
    struct Effect {
        const BuffEffectKind* kind = nullptr;  // none: this value is unused
        EffectDataDto data;
        std::shared_ptr<FloatModifier> modifier;
        double lastTick = 0;
        bool Ticks() const { return kind && !modifier && data.Interval > 0; }
    };
    float Age() const;
    void ReadValues(const StatusConfigDto& request, bool again);
    bool Begin(Effect& effect);
    void GiveHealth(const Effect& effect);
    void End(Effect& effect);
    void Tick(Effect& effect);

    const BuffKind& kind_;
    CombatEntity& owner_;
    engine::Ref<CombatEntity> source_;
    std::shared_ptr<void> hold_;  // on its source: poison goes on though the poisoner has left the field
    std::int64_t id_;
    double begun_;
    float duration_;
    ActionControlType controls_ = ActionControlType::None;
    bool expired_ = false;
    const bool takesHealth_;
    std::array<Effect, 3> effects_;
};

}  // namespace kelvrax
