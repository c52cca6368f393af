// The projectiles of enemies: how far they splash, and how hard.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/WorldRows.h"

namespace kelvrax {

using ProjectileData = DRProjectile;

class DataProjectile : public DataBase {
public:
    const ProjectileData* GetProjectileData(int id) const { return projectiles_.GetDataRow(id); }

private:
    Table<DRProjectile> projectiles_{*this};
};
REGISTER_DATA(DataProjectile);

}  // namespace kelvrax
