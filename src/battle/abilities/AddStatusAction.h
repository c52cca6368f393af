// Puts a status on a fighter, by the rules of its row: how many of a kind it can have, whether those begin anew, and
// who is immune.
//   AddStatusAction action(&tower, &enemy, {.AddStatusConfig = row, .Duration = 2000});  action.ApplyAddStatus();
#pragma once

#include "battle/abilities/Effect.h"
#include "battle/combat/CombatAction.h"
#include "engine/base/Ref.h"

namespace kelvrax {

class StatusAbility;

class AddStatusAction final : public CombatAction {
public:
    AddStatusAction(CombatEntity* creator, CombatEntity* target, kelvrax::AddStatusEffect effect)
        : CombatAction(creator, target), AddStatusEffect(std::move(effect)) {}

    StatusAbility* ApplyAddStatus();  // none: the target doesn't take it

    const kelvrax::AddStatusEffect AddStatusEffect;
    engine::Ref<StatusAbility> Status;

private:
    bool Takes() const;
    int DurationOnTarget() const;  // milliseconds
};

}  // namespace kelvrax
