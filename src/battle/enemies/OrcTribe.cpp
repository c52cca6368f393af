/*
 * Lets an orc under war fever throw off what would hold it. Buffs and statuses both pass through
 * ShrugsOff before the base class handles them; if it says yes, that handling is skipped and the
 * hold is removed a moment later. CantBeHeldWith ties an immunity to the name of a buff, and the
 * two removal handlers lift it when something of that name goes.
 */
#include "battle/enemies/OrcTribe.h"

#include "battle/abilities/AddStatusAction.h"
#include "battle/buffs/BuffAbility.h"
#include "battle/buffs/StatusAbility.h"
#include "battle/buffs/StatusComponent.h"

namespace kelvrax {
namespace {

constexpr const char* ShrugsItOff = "WarFeverImmune";

}  // namespace

void EntityOrcTribeBase::CantBeHeldWith(const std::string& buff) {
    Combat().AddActionControl(buff, ActionControlType::ImmuneControl | ActionControlType::ImmuneAllEffect |
                                        ActionControlType::ImmuneKnockBack);
}

// What has just come is still being added: it is taken off with the next frame.
bool EntityOrcTribeBase::ShrugsOff(const std::string& name) {
    // immuneRate is 0 after OnStart, so nothing is shrugged off until somebody raises it. The dice
    // are thrown last, for real holds under the fever only.
    if (IsDead() || immuneRate <= 0 || !CombatEntity::IsControlBuff(name)) return false;
    if (!Combat().HaveBuff("WarFever") || !Chance(immuneRate)) return false;
    After(0, [this] {
        RemoveAllControlBuff();
        // The buff is the clock of the immunity: it lasts immuneTime, and its removal lifts the
        // control added under the same name.
        Give(*this, {.BuffName = ShrugsItOff, .Duration = immuneTime});
        CantBeHeldWith(ShrugsItOff);
    });
    return true;
}
// Holds are kept in two places, as buffs and as statuses, so both are searched.
void EntityOrcTribeBase::RemoveAllControlBuff() {
    if (Combat().Buffs())
        for (const std::string& name : Combat().Buffs()->GetOwnBuffNames())
            if (CombatEntity::IsControlBuff(name)) Combat().RemoveBuff(name);
    for (const StatusAbility* status : Combat().Statuses()->All())
        if (const std::string name = status->StatusConfig.ID; CombatEntity::IsControlBuff(name))
            Combat().OnStatusRemove(name);
}

void EntityOrcTribeBase::OnApplyBuff(const BuffData& buff) {
    if (!ShrugsOff(buff.BuffName)) Leaping::OnApplyBuff(buff);
}
void EntityOrcTribeBase::OnReceiveStatus(CombatAction& action) {
    if (!ShrugsOff(static_cast<AddStatusAction&>(action).AddStatusEffect.AddStatusConfig->ID))
        Leaping::OnReceiveStatus(action);
}
void EntityOrcTribeBase::OnRemoveStatus(const RemoveStatusEvent& event) {
    Leaping::OnRemoveStatus(event);
    Combat().RemoveActionControl(event.Status.StatusConfig.ID);
}
void EntityOrcTribeBase::OnRemoveBuff(const BuffData& buff) {
    Leaping::OnRemoveBuff(buff);
    Combat().RemoveActionControl(buff.BuffName);
}

}  // namespace kelvrax
