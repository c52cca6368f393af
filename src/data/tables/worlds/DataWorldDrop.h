// What each world drops, as its page shows it.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/WorldRows.h"

namespace kelvrax {

class DataWorldDrop : public DataBase {
public:
    const std::vector<DRWorldDrop>& FindAll() const { return drops_.GetAllDataRows(); }
    const DRWorldDrop* FindOneByWorldId(int worldId) const { return drops_.GetDataRow(worldId); }

private:
    Table<DRWorldDrop> drops_{*this};
};
REGISTER_DATA(DataWorldDrop);

}  // namespace kelvrax
