// The entries that equipment can carry; each raises a talent's attribute.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/heroes/AdditionalAttributeDto.h"
#include "data/tables/rows/EquipmentRows.h"

namespace kelvrax {

class DataSettingEquipmentAdditionalAttribute : public DataBase {
public:
    // In the order of the ids; ids without a row are left out.
    std::vector<const DRSettingEquipmentAdditionalAttribute*> getEquipAdditionalAttributes(
        const std::vector<int>& ids) const {
        std::vector<const DRSettingEquipmentAdditionalAttribute*> found;
        for (const int id : ids) {
            if (const auto* row = entries_.GetDataRow(id)) found.push_back(row);
        }
        return found;
    }
    std::vector<AdditionalAttributeDto> getEquipAdditionalAttributeInfos(const std::vector<int>& ids) const {
        std::vector<AdditionalAttributeDto> infos;
        for (const auto* row : getEquipAdditionalAttributes(ids))
            infos.push_back({row->Describe, AdditionalAttributeDto::Equipment});
        return infos;
    }

private:
    Table<DRSettingEquipmentAdditionalAttribute> entries_{*this};
};
REGISTER_DATA(DataSettingEquipmentAdditionalAttribute);

}  // namespace kelvrax
