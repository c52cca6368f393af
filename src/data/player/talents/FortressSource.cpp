/*
 * Runs the registered sources whose layer the caller asks for, all adding to the same fortress. It
 * also gives them a helper for additional equipment attributes and a way to announce a change.
 */
#include "data/player/talents/FortressSource.h"

#include <algorithm>

#include "data/tables/heroes/DataSettingEquipmentAdditionalAttribute.h"
#include "engine/app/Events.h"
#include "framework/events/HeroEvents.h"
#include "framework/storage/DBComponent.h"

namespace kelvrax {

void AddFortressSources(MemberFortressDto& fortress, const Loadout& loadout, const std::vector<FortressLayer>& layers) {
    for (const auto& [name, source] : engine::Registry<FortressSource>::All())
        if (std::ranges::find(layers, source.layer) != layers.end()) source.add(fortress, loadout);
}

void TellOfStrength() {
    // Waits for the commit, so that whoever recalculates on the event reads what has been stored.
    DBComponent::AfterCommit([] { engine::Fire(TalentUpdateEventArgs{true}); }, "strength");
}

void AddEquipAttributes(MemberFortressDto& fortress, const std::vector<int>& additionalAttributeIds) {
    const auto& attributes = GetData<DataSettingEquipmentAdditionalAttribute>();
    // Any type other than "AddValue" is taken as a scale here, whereas Raises() in Loadout.cpp
    // drops types it doesn't know.
    for (const auto* row : attributes.getEquipAdditionalAttributes(additionalAttributeIds))
        fortress.Add({row->TalentId, row->TalentAttribute, row->TalentAddType != "AddValue"});
}

}  // namespace kelvrax
