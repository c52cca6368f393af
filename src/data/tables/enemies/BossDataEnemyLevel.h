// The stages of each boss that players can challenge.
#pragma once

#include "data/tables/enemies/DataEnemy.h"

namespace kelvrax {

struct BossEnemyLevelData {
    DRBossEnemyLevel Stage;
    const EnemyData* Enemy = nullptr;          // null: there is no such enemy
    const EnemyDataDropItem* Drops = nullptr;  // the challenge sets them, by the stage's DropItems
};

class BossDataEnemyLevel : public DataBase {
public:
    std::vector<BossEnemyLevelData> GetDicBossEnemyLevelData(int bossId) const {  // from the first stage on
        std::vector<BossEnemyLevelData> stages;
        for (const DRBossEnemyLevel* stage : stages_[bossId])
            stages.push_back({*stage, GetData<DataEnemy>().GetEnemyData(bossId)});
        return stages;
    }

private:
    Table<DRBossEnemyLevel> rows_{*this};
    Groups<&DRBossEnemyLevel::BossId, &DRBossEnemyLevel::Sequence> stages_{rows_};
};
REGISTER_DATA(BossDataEnemyLevel);

}  // namespace kelvrax
