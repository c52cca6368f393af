// After which wave battles can run faster.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/UnlockRows.h"

namespace kelvrax {

class DataSettingUnlockSpeed : public DataBase {
public:
    const DRSettingUnlockSpeed& GetDetail() const { return rows_.GetAllDataRows().at(0); }

private:
    Table<DRSettingUnlockSpeed> rows_{*this};
};
REGISTER_DATA(DataSettingUnlockSpeed);

}  // namespace kelvrax
