#include "data/player/talents/FortressSource.h"

#include "data/tables/heroes/DataSettingEquipmentAdditionalAttribute.h"

namespace kelvrax {

void AddEquipAttributes(MemberFortressDto& fortress, const std::vector<int>& additionalAttributeIds) {
    const auto& attributes = GetData<DataSettingEquipmentAdditionalAttribute>();
    for (const auto* row : attributes.getEquipAdditionalAttributes(additionalAttributeIds))
        fortress.Add(row->TalentId, row->TalentAttribute, row->TalentAddType != "AddValue");
}

}  // namespace kelvrax
