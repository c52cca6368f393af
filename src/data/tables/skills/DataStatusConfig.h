// The statuses that a fighter can have, by name or number.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/SkillRows.h"

namespace kelvrax {

using StatusConfig = DRStatusConfig;

class DataStatusConfig : public DataBase {
public:
    const StatusConfig* GetData(const std::string& id) const { return byName_.Find(id); }
    const StatusConfig* GetData(int id) const { return statuses_.GetDataRow(id); }
    const std::vector<StatusConfig>& All() const { return statuses_.GetAllDataRows(); }

private:
    Table<DRStatusConfig> statuses_{*this};
    Index<&DRStatusConfig::ID> byName_{statuses_};
};
REGISTER_DATA(DataStatusConfig);

}  // namespace kelvrax
