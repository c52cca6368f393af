/*
 * Looks an id up in the level table and, only if that fails, in the worlds' packed data, then
 * copies the row and adds a pointer to its drops.
 */
#include "data/tables/enemies/DataEnemyLevel.h"

#include "data/tables/enemies/DataEnemySpawnTime.h"

namespace kelvrax {

std::optional<EnemyLevelData> DataEnemyLevel::GetEnemyLevelData(int id) const {
    const DREnemyLevel* row = levels_.GetDataRow(id);
    if (!row) row = GetData<DataEnemySpawnTime>().GetRuntimeEnemyLevelData(id);
    if (!row) return std::nullopt;
    return EnemyLevelData{.DrEnemyLevel = *row,
                          .Drops = GetData<DataEnemyDropItem>().GetEnemyDataDropItem(row->DropItems)};
}

}  // namespace kelvrax
