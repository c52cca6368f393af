#include "battle/buffs/StatusAbility.h"

#include "battle/buffs/StatusComponent.h"
#include "battle/combat/CombatEntity.h"

namespace kelvrax {

StatusAbility::StatusAbility(Entity* bearer, const kelvrax::StatusConfig& config)
    : Entity(bearer), StatusConfig(config) {
    Name = config.ID;
}

void StatusAbility::EndAbility() {
    if (IsDisposed()) return;
    GetParent<CombatEntity>()->Statuses()->OnStatusRemove(*this);
    Destroy();
}
void StatusAbility::Advance(float dt) {
    seconds_ += dt;
    if (Duration < Endless && seconds_ * 1000 >= static_cast<float>(Duration)) EndAbility();
}

}  // namespace kelvrax
