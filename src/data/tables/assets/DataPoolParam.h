// How many idle views a group keeps, and for how long.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/AssetRows.h"

namespace kelvrax {

using PoolParamData = DRPoolParam;

class DataPoolParam : public DataBase {
public:
    const PoolParamData* GetPoolParamData(int id) const { return pools_.GetDataRow(id); }
    const std::vector<PoolParamData>& GetAllPoolParamData() const { return pools_.GetAllDataRows(); }

private:
    Table<DRPoolParam> pools_{*this};
};
REGISTER_DATA(DataPoolParam);

}  // namespace kelvrax
