// The steps of the diamond funds.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/PassRows.h"

namespace kelvrax {

class DataSettingDiamondFund : public DataBase {
public:
    const std::vector<DRSettingDiamondFund>& GetAll() const { return steps_.GetAllDataRows(); }

private:
    Table<DRSettingDiamondFund> steps_{*this};
};
REGISTER_DATA(DataSettingDiamondFund);

}  // namespace kelvrax
