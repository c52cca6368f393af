// One value of a buff at work: what it does at each tick, to whom, and who is to thank for it.
#pragma once

#include <functional>

#include "engine/base/Ref.h"

namespace kelvrax {

class CombatEntity;

struct EffectDataDto {
    static constexpr int Poison = 405;  // grows with the attacker's PoisonDamageRate

    int EffectId = 0;  // of its row
    engine::Ref<CombatEntity> Source;
    CombatEntity* Owner = nullptr;
    float Value = 0;
    float Interval = 0;  // seconds; 0: no ticks
    bool IsSkillEffect = false;
    bool IsCrit = false;
    std::function<float()> ValueCalculateAction;  // asked at each tick
};

}  // namespace kelvrax
