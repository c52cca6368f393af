// What a fighter can do or has on it: a skill, or a status. It holds the effects, and knows who is credited with them.
//   status.CureAbilityEffect()->CustomCureValue = 20;  status.AssignEffect(0, hero);
#pragma once

#include <memory>
#include <vector>

#include "battle/abilities/AbilityEffect.h"
#include "battle/abilities/ExecutionObject.h"
#include "battle/combat/Entity.h"

namespace kelvrax {

struct DamageOfEffect;

class Ability : public Entity {
public:
    explicit Ability(Entity* bearer) : Entity(bearer) {}

    CombatEntity& ParentEntity() const;                // who has it
    virtual CombatEntity* OwnerEntity() const = 0;     // who is credited; none: gone meanwhile
    virtual void Describe(DamageOfEffect&) const = 0;  // what its hits say of it
    virtual kelvrax::DamageSource GetDamageSource() const = 0;

    const std::vector<std::unique_ptr<AbilityEffect>>& AbilityEffects() const { return effects_; }
    AbilityEffect* DamageAbilityEffect() const { return Last<DamageEffect>(); }  // none: it has no such effect
    AbilityEffect* CureAbilityEffect() const { return Last<CureEffect>(); }

    void AssignEffect(int index, CombatEntity& target);  // from 0; nothing when there are not so many
    // Effects for the caster itself happen only where `first` is set.
    void AssignEffects(EffectApplyType which, CombatEntity& target, bool first = true);

    EffectValues Params;  // for the formulas of its effects

protected:
    void AddEffects(const Effects& effects);

private:
    template <class Kind>
    AbilityEffect* Last() const {
        for (std::size_t i = effects_.size(); i-- > 0;)
            if (std::holds_alternative<Kind>(effects_[i]->EffectConfig().Kind)) return effects_[i].get();
        return nullptr;
    }
    std::vector<std::unique_ptr<AbilityEffect>> effects_;
};

}  // namespace kelvrax
