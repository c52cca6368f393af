// The sets of equipment: what two and four worn pieces do.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/EquipmentRows.h"

namespace kelvrax {

class DataSettingEquipmentSet : public DataBase {
public:
    const DRSettingEquipmentSet* GetSetInfoById(int setId) const { return sets_.GetDataRow(setId); }

private:
    Table<DRSettingEquipmentSet> sets_{*this};
};
REGISTER_DATA(DataSettingEquipmentSet);

}  // namespace kelvrax
