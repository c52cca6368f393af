// Every piece of equipment at every quality: its pictures and what it adds. A
// piece is merged up its rows, one by one.
#pragma once

#include <optional>

#include "data/tables/DataComponent.h"
#include "data/tables/equipment/EquipEnums.h"
#include "data/tables/rows/EquipmentRows.h"

namespace kelvrax {

class DataSettingEquipmentQuality : public DataBase {
public:
    struct Filter {
        std::optional<EquipmentQualityEnum> Quality;
        std::optional<EquipSuperEnum> SuperLevel;
        EquipPartEnum Part = EquipPartEnum::None;  // any
        int SetId = 0;                             // any
    };

    const DRSettingEquipmentQuality* FindDtoById(int equipmentQualityId) const {
        return rows_.GetDataRow(equipmentQualityId);
    }
    const std::vector<const DRSettingEquipmentQuality*>& FindDtoByEquipId(int equipId) const {
        return byEquip_[equipId];
    }
    const DRSettingEquipmentQuality* FindNextLevelQuality(int equipmentQualityId) const;  // null: it is the best
    std::vector<const DRSettingEquipmentQuality*> FindEquips(const Filter& filter) const;

private:
    Table<DRSettingEquipmentQuality> rows_{*this};
    Groups<&DRSettingEquipmentQuality::EquipmentId> byEquip_{rows_};
};
REGISTER_DATA(DataSettingEquipmentQuality);

}  // namespace kelvrax
