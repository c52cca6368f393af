// The town's buildings: what their levels cost and bring.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/SlimeTownRows.h"

namespace kelvrax {

class DataSlimeTown : public DataBase {
public:
    const DRSlimeTownLevel* GetSlimeTownLevelData(int slimeTownId, int level) const {
        for (const DRSlimeTownLevel* row : levels_[slimeTownId])
            if (row->UpgradeLevel == level) return row;
        return nullptr;
    }

private:
    Table<DRSlimeTownLevel> rows_{*this};
    Groups<&DRSlimeTownLevel::BuildingId, &DRSlimeTownLevel::UpgradeLevel> levels_{rows_};
};
REGISTER_DATA(DataSlimeTown);

}  // namespace kelvrax
