// The kinds of equipment: which part each is worn on, and which set it belongs
// to.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/EquipmentRows.h"

namespace kelvrax {

class DataSettingEquip : public DataBase {
public:
    const DRSettingEquip* FindEquipById(int equipId) const { return equips_.GetDataRow(equipId); }
    const std::vector<DRSettingEquip>& FindAll() const { return equips_.GetAllDataRows(); }
    const std::vector<const DRSettingEquip*>& FindBySet(int setId) const { return bySet_[setId]; }

private:
    Table<DRSettingEquip> equips_{*this};
    Groups<&DRSettingEquip::EquipmentSetId> bySet_{equips_};
};
REGISTER_DATA(DataSettingEquip);

}  // namespace kelvrax
