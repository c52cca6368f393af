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

    static constexpr float Never = std::numeric_limits<float>::infinity();

    bool TryApply();  // false: there is nothing that it could do here
    void Pass(float dt);
    float Act();    // ends or ticks if it is time to; returns how many seconds from now on it needn't be asked again
    void Remove();  // undone at once; the list lets go of it with the next frame
    void ResetValue(const StatusConfigDto& request);

    const std::string& BuffName() const { return kind_.name; }
    std::int64_t BuffId() const { return id_; }
    CombatEntity* GetSource() const { return source_.Get(); }
    bool IsExpired() const { return expired_; }
    ActionControlType Controls() const { return expired_ ? ActionControlType::None : controls_; }

    float GetDuration() const { return duration_; }  // seconds; 0: until it is removed
    float GetDurationPercent() const { return duration_ > 0 ? timer_ / duration_ : 0; }
    float GetRemainingDuration() const { return duration_ > timer_ ? duration_ - timer_ : 0; }
    void AddDuration(float seconds) {
        if (!expired_ && duration_ > 0) duration_ += seconds;
    }
    void ResetDurationTimer() { timer_ = 0; }
    void ResetDurationValue(float seconds) {
        duration_ = seconds;
        timer_ = 0;
    }

private:
    struct Effect {
        const BuffEffectKind* kind = nullptr;  // none: this value is unused
        EffectDataDto data;
        std::shared_ptr<FloatModifier> modifier;
        float timer = 0;
        bool Ticks() const { return kind && !modifier && data.Interval > 0; }
    };
    void ReadValues(const StatusConfigDto& request, bool again);
    bool Begin(Effect& effect);
    void End(Effect& effect);
    void Tick(Effect& effect);

    const BuffKind& kind_;
    CombatEntity& owner_;
    engine::Ref<CombatEntity> source_;
    std::int64_t id_;
    float duration_, timer_ = 0;
    ActionControlType controls_ = ActionControlType::None;
    bool expired_ = false;
    std::array<Effect, 3> effects_;
};

}  // namespace kelvrax
