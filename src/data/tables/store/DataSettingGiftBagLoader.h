// The packs and events that are offered for a time.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/GiftRows.h"

namespace kelvrax {

class DataSettingGiftBagLoader : public DataBase {
public:
    const std::vector<DRSettingGiftActivity>& GiftActivities() const { return activities_.GetAllDataRows(); }
    const DRSettingGiftActivity* GetActivityById(int id) const { return activities_.GetDataRow(id); }

private:
    Table<DRSettingGiftActivity> activities_{*this};
};
REGISTER_DATA(DataSettingGiftBagLoader);

}  // namespace kelvrax
