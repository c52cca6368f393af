// The walls that stand in front of the slimes.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/TowerRows.h"

namespace kelvrax {

using WallData = DRWall;

class DataWall : public DataBase {
public:
    const WallData* GetWallData(int wallId) const { return walls_.GetDataRow(wallId); }

private:
    Table<DRWall> walls_{*this};
};
REGISTER_DATA(DataWall);

}  // namespace kelvrax
