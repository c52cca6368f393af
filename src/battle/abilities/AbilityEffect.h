// One effect of an ability at work. Assigned to a fighter, it hurts, cures or adds a status. Those of a status that
// change an attribute work while they are enabled.
#pragma once

#include <memory>

#include "battle/abilities/Effect.h"
#include "battle/combat/CombatAction.h"

namespace kelvrax {

class Ability;

class AbilityEffect {
public:
    AbilityEffect(Ability& ability, std::shared_ptr<const Effect> config)
        : ability_(ability), config_(std::move(config)) {}

    const Effect& EffectConfig() const { return *config_; }

    // From who knows better than the formula; 0: as the formula says
    float CustomDamageValue = 0;
    float CustomCureValue = 0;
    float BoomerMaxHp = 0;  // hit points that the formula may name
    bool isCrit = false;
    bool isSkillAdd = false;  // the bonuses for skills count

    float GetDamageValue() const;
    float GetCureValue() const;

    void AssignEffect(CombatEntity& target);
    void EnableEffect();
    void DisableEffect();

private:
    void Apply(const CustomEffect&, EffectAssignAction&) {}
    void Apply(const ActionControlEffect&, EffectAssignAction&) {}
    void Apply(const AttributeModifyEffect&, EffectAssignAction&) {}
    void Apply(const DamageEffect& effect, EffectAssignAction& assignment);
    void Apply(const CureEffect& effect, EffectAssignAction& assignment);
    void Apply(const AddStatusEffect& effect, EffectAssignAction& assignment);
    double Value(const AttributeModifyEffect& effect) const;

    Ability& ability_;
    std::shared_ptr<const Effect> config_;
    std::shared_ptr<FloatModifier> modifier_;  // in force
};

// An effect on its way to a fighter
class EffectAssignAction final : public CombatAction {
public:
    EffectAssignAction(Ability& source, kelvrax::AbilityEffect& effect, CombatEntity* creator, CombatEntity* target)
        : CombatAction(creator, target), SourceAbility(source), AbilityEffect(effect) {}

    Ability& SourceAbility;
    kelvrax::AbilityEffect& AbilityEffect;
};

}  // namespace kelvrax
