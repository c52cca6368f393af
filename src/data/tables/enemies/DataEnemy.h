// The kinds of enemies.
#pragma once

#include "data/tables/enemies/EnemyData.h"

namespace kelvrax {

class DataEnemy : public DataBase {
public:
    const EnemyData* GetEnemyData(int id) const { return enemies_.Find(id); }
    const std::vector<EnemyData>& GetAllEnemyData() const { return enemies_.All(); }
    bool needNewEnemyTips(int enemyId) const;  // the player is told about it at the first meeting
    const BuffTransformConfig* GetBuffTransformConfig(
        int enemyId, const std::string& buffName) const;  // null: as buffs sit everywhere

private:
    void OnUnload() override { places_.clear(); }

    Table<DREnemy> rows_{*this};
    Table<DREnemyBuffTransformConfig> buffRows_{*this};
    Views<DREnemy, EnemyData> enemies_{rows_};
    mutable std::map<std::pair<int, std::string>, std::optional<BuffTransformConfig>>
        places_;  // read when first asked for
};
REGISTER_DATA(DataEnemy);

}  // namespace kelvrax
