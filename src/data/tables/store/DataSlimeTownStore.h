// What the stores of the slime town sell, and those of its neighbours: the institute's, the league's for its points.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/SlimeTownRows.h"

namespace kelvrax {

class DataSlimeTownStore : public DataBase {
public:
    const DRSlimeTownStore* GetData(int id) const { return goods_.GetDataRow(id); }
    const auto& OfStore(const std::string& name) const {
        return byStore_[name];
    }  // "PointsStore", as the table has them

private:
    Table<DRSlimeTownStore> goods_{*this};
    Groups<&DRSlimeTownStore::AFContentType, &DRSlimeTownStore::Sort> byStore_{goods_};
};
REGISTER_DATA(DataSlimeTownStore);

}  // namespace kelvrax
