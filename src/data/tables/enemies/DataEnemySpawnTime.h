// Which enemies come in each wave, and when.
#pragma once

#include "data/tables/enemies/ChapterMonsterRuntimeProvider.h"
#include "data/tables/enemies/EnemyData.h"

namespace kelvrax {

class DataEnemySpawnTime : public DataBase {
public:
    std::vector<EnemySpawnTimeData> getEnemySpawnTimeDataByLevelId(int levelId) const;  // of a WorldLevel row
    const DREnemyLevel* GetRuntimeEnemyLevelData(int id) const {
        return worlds_.GetEnemyLevelData(id);
    }  // null when there is none

private:
    void OnLoad() override { worlds_.Reset(worldRows_.GetAllDataRows()); }
    void OnUnload() override { worlds_.Reset({}); }

    Table<DREnemySpawnTime> rows_{*this};
    Table<DRChapterMonsterRuntime> worldRows_{*this};
    Groups<&DREnemySpawnTime::LevelId> waves_{rows_};
    mutable ChapterMonsterRuntimeProvider worlds_;
};
REGISTER_DATA(DataEnemySpawnTime);

}  // namespace kelvrax
