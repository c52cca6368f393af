// What each day of the daily login gift holds.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/CatalogueRows.h"

namespace kelvrax {

class DataDaily : public DataBase {
public:
    const DRDaily* GetDailyData(int day) const { return days_.GetDataRow(day); }  // counted from 1
    const std::vector<DRDaily>& FindAll() const { return days_.GetAllDataRows(); }

private:
    Table<DRDaily> days_{*this};
};
REGISTER_DATA(DataDaily);

}  // namespace kelvrax
