// The kinds of equipment: which part each is worn on, and which set it belongs
// to.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/EquipmentRows.h"

namespace kelvrax {

class DataSettingEquip : public DataBase {
public:
    const DRSettingEquip* FindEquipById(int equipId) const { return equips_.GetDataRow(equipId); }

private:
    Table<DRSettingEquip> equips_{*this};
};
REGISTER_DATA(DataSettingEquip);

}  // namespace kelvrax
