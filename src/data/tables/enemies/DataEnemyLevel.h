// The enemies' numbers at each of their levels.
#pragma once

#include "data/tables/enemies/EnemyData.h"

namespace kelvrax {

class DataEnemyLevel : public DataBase {
public:
    // Of the table, else of the worlds' packed data.
    std::optional<EnemyLevelData> GetEnemyLevelData(int id) const;

private:
    Table<DREnemyLevel> levels_{*this};
};
REGISTER_DATA(DataEnemyLevel);

}  // namespace kelvrax
