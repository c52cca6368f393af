/*
 * Routes one cure into the target's pools that still have room, then tells both sides. Full hit
 * points hand the cure to CureShieldByArtifactBottle instead.
 */
#include "battle/combat/CureAction.h"

#include "battle/combat/CombatEntity.h"

namespace kelvrax {

void CureAction::ApplyCure() {
    if (!Target || !Target->Attributes()) return;
    if (CureType == kelvrax::CureType::Shield) {
        if (!Target->CurrentShield().IsFull()) Target->ReceiveShieldCure(*this);
    } else {
        if (Target->CurrentHealth().IsFull())
            Target->CureShieldByArtifactBottle(*this);
        else if (CureType == kelvrax::CureType::OnlyHealth)
            Target->ReceiveOnlyHPCure(*this);
        else
            Target->ReceiveHPCure(*this);
        if (!Target->CurrentGoldShield().IsFull()) Target->ReceiveGoldShieldCure(*this);
    }
    // Both action points are raised even when a full shield let nothing in.
    if (Creator) Creator->TriggerActionPoint(ActionPointType::PostGiveCure, this);
    Target->TriggerActionPoint(ActionPointType::PostReceiveCure, this);
}

}  // namespace kelvrax
