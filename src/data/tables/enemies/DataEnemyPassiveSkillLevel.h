// The parameters of enemies' passive skills.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/EnemyDropRows.h"

namespace kelvrax {

// Hands out the rows of the passive skill table, one by id or all at once, straight from levels_,
// without copies or an index of its own.
class DataEnemyPassiveSkillLevel : public DataBase {
public:
    const DREnemyPassiveSkillLevel* GetData(int id) const { return levels_.GetDataRow(id); }
    const std::vector<DREnemyPassiveSkillLevel>& FindAll() const { return levels_.GetAllDataRows(); }

private:
    Table<DREnemyPassiveSkillLevel> levels_{*this};
};
REGISTER_DATA(DataEnemyPassiveSkillLevel);

}  // namespace kelvrax
