// The rewards of digging for treasure: the small one, the big one, the super one.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/WorldRows.h"

namespace kelvrax {

class DataSettingTreasure : public DataBase {
public:
    const DRSettingTreasure* GetDRSettingTreasure(int id) const { return rewards_.GetDataRow(id); }
    const std::vector<DRSettingTreasure>& GetSettingTreasureList() const { return rewards_.GetAllDataRows(); }

private:
    Table<DRSettingTreasure> rewards_{*this};
};
REGISTER_DATA(DataSettingTreasure);

}  // namespace kelvrax
