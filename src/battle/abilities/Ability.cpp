#include "battle/abilities/Ability.h"

#include "battle/combat/CombatEntity.h"

namespace kelvrax {

CombatEntity& Ability::ParentEntity() const {
    return static_cast<CombatEntity&>(*Parent());
}

void Ability::AddEffects(const Effects& effects) {
    for (const auto& effect : effects) effects_.push_back(std::make_unique<AbilityEffect>(*this, effect));
}

void Ability::AssignEffect(int index, CombatEntity& target) {
    if (index < static_cast<int>(effects_.size())) effects_[index]->AssignEffect(target);
}
void Ability::AssignEffects(EffectApplyType which, CombatEntity& target, bool first) {
    for (std::size_t i = 0; i < effects_.size(); ++i) {
        const bool meant = which == EffectApplyType::AllEffects || static_cast<std::size_t>(which) == i + 1;
        const bool forCaster = effects_[i]->EffectConfig().AddSkillEffectTargetType == AddSkillEffetTargetType::Self;
        if (meant && (first || !forCaster)) effects_[i]->AssignEffect(target);
    }
}

}  // namespace kelvrax
