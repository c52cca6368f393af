// The statuses that come with another one.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/SkillRows.h"

namespace kelvrax {

using ChildStatusConfig = DRChildStatusConfig;

class DataChildStatusConfig : public DataBase {
public:
    const ChildStatusConfig* GetData(int statusId) const { return children_.GetDataRow(statusId); }

private:
    Table<DRChildStatusConfig> children_{*this};
};
REGISTER_DATA(DataChildStatusConfig);

}  // namespace kelvrax
