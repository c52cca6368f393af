#include "battle/buffs/StatusBehaviour.h"

#include "battle/buffs/StatusAbility.h"
#include "battle/combat/CombatCondition.h"
#include "battle/combat/CombatEntity.h"

namespace kelvrax {

Entity& StatusBehaviour::Every(float seconds, std::function<void()> call) {
    return Status().AddChild<CombatCondition>(ConditionEventType::WhenIntervalTime, seconds, std::move(call));
}

}  // namespace kelvrax
