#include "battle/buffs/StatusAbility.h"

#include <limits>

#include "battle/abilities/StatusEffects.h"
#include "battle/buffs/StatusComponent.h"
#include "battle/combat/CombatEntity.h"
#include "battle/combat/DamageAction.h"
#include "engine/base/Log.h"

namespace kelvrax {

StatusAbility::StatusAbility(Entity* bearer, const kelvrax::StatusConfig& config)
    : Ability(bearer), StatusConfig(config), begun_(ParentEntity().Now()) {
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
    for (const auto& effect : AbilityEffects())
        if (active_) effect->EnableEffect();  // one of them may end it, or its bearer
    for (const auto& behaviour : behaviours_)
        if (active_) behaviour->OnActivate();
}
void StatusAbility::OnDestroy() {
    active_ = false;
    for (const auto& effect : AbilityEffects()) effect->DisableEffect();
}

void StatusAbility::EndAbility() {
    if (IsDisposed()) return;
    for (const auto& child : children_)
        if (child) child->EndAbility();
    try {
        ParentEntity().Statuses()->OnStatusRemove(*this);
    } catch (const std::exception& problem) {  // it ends whatever others make of it
        engine::Log::Exception(Name, problem);
    }
    Destroy();
}

void StatusAbility::RestartTime() {
    begun_ = ParentEntity().Now();
    ParentEntity().Statuses()->OnTimesChanged();
}
float StatusAbility::TimePercent() const {
    if (Duration >= Endless) return 0;
    return static_cast<float>((ParentEntity().Now() - begun_) * 1000 / Duration);
}
double StatusAbility::EndsAt() const {
    return Duration < Endless ? begun_ + Duration / 1000.0 : std::numeric_limits<double>::infinity();
}

}  // namespace kelvrax
