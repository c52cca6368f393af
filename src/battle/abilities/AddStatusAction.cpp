#include "battle/abilities/AddStatusAction.h"

#include "battle/buffs/BuffKind.h"
#include "battle/buffs/StatusAbility.h"
#include "battle/combat/CombatEntity.h"

namespace kelvrax {

bool AddStatusAction::Takes() const {
    const StatusConfig& row = *AddStatusEffect.AddStatusConfig;
    const BuffKind* kind = GetData<DataBuffKinds>().Find(row.ID);
    if (!kind) return false;
    if (kind->harmful && row.ID != "WorldEffectShieldForbid" && !Target->CanAddDeeBuff()) return false;
    if (Target->CheckAllImmune(row.ID) || (Target->CheckImmuneAllEffect() && !row.ActionControl.empty())) return false;
    const auto& present = Target->GetStatusList(row.ID);
    if (kind->restarts)
        for (StatusAbility* status : present) status->RestartTime();
    const int limit = AddStatusEffect.CustomStackCount >= 1 ? AddStatusEffect.CustomStackCount : kind->stackLimit;
    return limit < 1 || static_cast<int>(present.size()) < limit;
}

int AddStatusAction::DurationOnTarget() const {
    const int whole = AddStatusEffect.Duration;
    if (!AddStatusEffect.ToughnessAffectDuration) return whole;
    return static_cast<int>((1 - Target->AttributeValue(AttributeType::Tenacity)) * static_cast<float>(whole));
}

StatusAbility* AddStatusAction::ApplyAddStatus() {
    if (!Target || Target->IsDead() || !AddStatusEffect.AddStatusConfig || !Target->Statuses() || !Takes())
        return nullptr;
    const int duration = DurationOnTarget();
    if (duration <= 0) return nullptr;
    Status = Target->AttachStatus(*AddStatusEffect.AddStatusConfig);
    Status->SetOwnerEntity(Creator);
    Status->Duration = duration;
    Status->Params = AddStatusEffect.Params;
    Status->TryActivateAbility();
    if (!Status) return nullptr;  // over already, or its bearer is
    if (Creator) Creator->TriggerActionPoint(ActionPointType::PostGiveStatus, this);
    Target->TriggerActionPoint(ActionPointType::PostReceiveStatus, this);
    return Status.Get();
}

}  // namespace kelvrax
