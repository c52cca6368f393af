// The second shot of the heroes that change their attack during a battle.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/TowerElementRows.h"

namespace kelvrax {

class DataTowerElementsProjectile : public DataBase {
public:
    const DRTowerElementsProjectile* GetDRTowerElementsProjectile(int towerId) const { return byTower_.Find(towerId); }

private:
    Table<DRTowerElementsProjectile> rows_{*this};
    Index<&DRTowerElementsProjectile::TowerId> byTower_{rows_};
};
REGISTER_DATA(DataTowerElementsProjectile);

}  // namespace kelvrax
