/*
 * Builds the enemies of one wave. Rows of the worlds' packed data and of the table are joined,
 * then each is matched with its numbers and its kind of enemy; a row that lacks either is logged
 * and left out.
 */
#include "data/tables/enemies/DataEnemySpawnTime.h"

#include "data/tables/enemies/DataEnemy.h"
#include "data/tables/enemies/DataEnemyLevel.h"
#include "engine/base/Log.h"

namespace kelvrax {

std::vector<EnemySpawnTimeData> DataEnemySpawnTime::getEnemySpawnTimeDataByLevelId(int levelId) const {
    std::vector<const DREnemySpawnTime*> rows;
    for (const DREnemySpawnTime& row : worlds_.GetSpawnRows(levelId)) rows.push_back(&row);
    const bool comesFromBoth = !rows.empty() && !waves_[levelId].empty();
    rows.insert(rows.end(), waves_[levelId].begin(), waves_[levelId].end());
    // Rows of a single source keep their order; only a mix is sorted. The sort is stable, so on
    // equal Ids the packed row stays ahead of the table's.
    if (comesFromBoth)
        std::stable_sort(rows.begin(), rows.end(), [](const auto* a, const auto* b) { return a->Id < b->Id; });
    if (rows.empty()) engine::Log::Warning("Level {} has no spawn data.", levelId);

    std::vector<EnemySpawnTimeData> spawns;
    for (const DREnemySpawnTime* row : rows) {
        auto level = GetData<DataEnemyLevel>().GetEnemyLevelData(row->EnemyLevelId);
        // Null for a missing level as well, so the one check below also guards the move out of
        // level.
        const EnemyData* enemy = level ? GetData<DataEnemy>().GetEnemyData(level->DrEnemyLevel.EnemyId) : nullptr;
        if (enemy) {
            spawns.emplace_back(*row, std::move(*level), enemy->IsBoss());
        } else {
            engine::Log::Error("Spawn {} of level {} names no enemy.", row->Id, levelId);
        }
    }
    return spawns;
}

}  // namespace kelvrax
