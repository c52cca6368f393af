// The boxes for signing in day after day, five to a group.
#pragma once

#include <span>

#include "data/tables/DataComponent.h"
#include "data/tables/rows/PackRows.h"

namespace kelvrax {

class DataSettingDailyBox : public DataBase {
public:
    using Group = std::span<const DRSettingDailyBox, 5>;

    const std::vector<DRSettingDailyBox>& FindAll() const { return boxes_.GetAllDataRows(); }
    std::vector<Group> FindAllDic() const {  // boxes after the last whole group belong to none
        std::vector<Group> groups;
        for (std::size_t i = 0; i + 5 <= FindAll().size(); i += 5) groups.emplace_back(FindAll().begin() + i, 5);
        return groups;
    }

private:
    Table<DRSettingDailyBox> boxes_{*this};
};
REGISTER_DATA(DataSettingDailyBox);

}  // namespace kelvrax
