// One stack of a buff on a fighter. It changes attributes and forbids actions from Apply to Remove, and hurts or cures
// at each of its ticks.
#pragma once

#include <algorithm>
#include <array>
#include <memory>

#include "battle/buffs/BuffKind.h"
#include "battle/buffs/EffectDataDto.h"
#include "battle/combat/StatusConfigDto.h"

namespace kelvrax {

class Buff {
public:
    Buff(const BuffKind& kind, const StatusConfigDto& request, CombatEntity& owner, CombatEntity* source);

    bool TryApply();         // false: there is nothing that it could do here
    bool Update(float dt) {  // false: it is over
        age_ += dt;
        if (age_ >= next_) Act();
        return !expired_;
    }
    void Remove();  // undone at once; the list lets go of it with the next frame
    void ResetValue(const StatusConfigDto& request);

    const std::string& BuffName() const { return kind_.name; }
    std::int64_t BuffId() const { return id_; }
    CombatEntity* GetSource() const { return source_.Get(); }
    bool IsExpired() const { return expired_; }
    ActionControlType Controls() const { return expired_ ? ActionControlType::None : controls_; }

    float GetDuration() const { return duration_; }  // seconds; 0: until it is removed
    float GetDurationPercent() const { return duration_ > 0 ? Timer() / duration_ : 0; }
    float GetRemainingDuration() const { return std::max(duration_ - Timer(), 0.f); }
    void AddDuration(float seconds);
    void ResetDurationTimer();
    void ResetDurationValue(float seconds);

private:
    struct Effect {
        const BuffEffectKind* kind = nullptr;  // none: this value is unused
        EffectDataDto data;
        std::shared_ptr<FloatModifier> modifier;
        double lastTick = 0;
        bool Ticks() const { return kind && !modifier && data.Interval > 0; }
    };
    float Timer() const { return static_cast<float>(age_ - begun_); }
    void Act();   // what is due
    void Plan();  // when that will be
    void ReadValues(const StatusConfigDto& request, bool again);
    bool Begin(Effect& effect);
    void End(Effect& effect);
    void Tick(Effect& effect);

    double age_ = 0, next_ = 0;  // seconds of its life; when something is due
    double begun_ = 0;           // when its duration was last set
    float duration_;
    bool expired_ = false;
    ActionControlType controls_ = ActionControlType::None;
    const BuffKind& kind_;
    CombatEntity& owner_;
    engine::Ref<CombatEntity> source_;
    std::int64_t id_;
    std::array<Effect, 3> effects_;
};

}  // namespace kelvrax
