#include "battle/buffs/StatusAbility.h"

#include "battle/abilities/StatusEffects.h"
#include "battle/buffs/StatusComponent.h"
#include "battle/combat/CombatEntity.h"
#include "battle/combat/DamageAction.h"

namespace kelvrax {

StatusAbility::StatusAbility(Entity* bearer, const kelvrax::StatusConfig& config)
    : Ability(bearer), StatusConfig(config) {
    Name = config.ID;
    AddEffects(GetData<DataStatusEffects>().Of(config).effects);
}

void StatusAbility::Describe(DamageOfEffect& damage) const {
    damage.Status = this;
}
ActionControlType StatusAbility::Controls() const {
    ActionControlType controls = ActionControlType::None;
    if (!active_) return controls;
    for (const auto& effect : AbilityEffects())
        if (const auto* control = std::get_if<ActionControlEffect>(&effect->EffectConfig().Kind))
            controls |= control->ActionControlType;
    return controls;
}

void StatusAbility::TryActivateAbility() {
    for (const ChildStatus& child : GetData<DataStatusEffects>().Of(StatusConfig).children) {
        StatusAbility& status = *ParentEntity().AttachStatus(*child.StatusConfig);
        status.SetOwnerEntity(OwnerEntity());
        status.Params = child.Params;
        status.TryActivateAbility();
        children_.push_back(status);
    }
    active_ = true;
    ParentEntity().Statuses()->OnStatusesChanged();
    for (const auto& effect : AbilityEffects()) effect->EnableEffect();
}
void StatusAbility::OnDestroy() {
    active_ = false;
    for (const auto& effect : AbilityEffects()) effect->DisableEffect();
}

void StatusAbility::EndAbility() {
    if (IsDisposed()) return;
    for (const auto& child : children_)
        if (child) child->EndAbility();
    ParentEntity().Statuses()->OnStatusRemove(*this);
    Destroy();
}
void StatusAbility::Advance(float dt) {
    seconds_ += dt;
    if (Duration < Endless && seconds_ * 1000 >= static_cast<float>(Duration)) EndAbility();
}

}  // namespace kelvrax
