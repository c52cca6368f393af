// The waters of the town's fountain. Each opens with a level of the fountain, and brings room for one more blessing.
#pragma once

#include <algorithm>

#include "data/tables/DataComponent.h"
#include "data/tables/rows/SlimeTownRows.h"

namespace kelvrax {

class DataSlimeTownFountain : public DataBase {
public:
    const std::vector<DRSettingSlimeTownFountain>& All() const { return springs_.GetAllDataRows(); }
    const DRSettingSlimeTownFountain& GetHolySpring(int id) const { return *springs_.GetDataRow(id); }
    const DRSettingSlimeTownFountain* GetSpringAt(int level) const {  // that opens with this level; mostly none
        const auto found = std::ranges::find(All(), level, &DRSettingSlimeTownFountain::UnlockLv);
        return found == All().end() ? nullptr : &*found;
    }
    int GetSpringNum(int level) const {
        return static_cast<int>(std::ranges::count_if(
            All(), [level](const DRSettingSlimeTownFountain& spring) { return spring.UnlockLv <= level; }));
    }

private:
    Table<DRSettingSlimeTownFountain> springs_{*this};
};
REGISTER_DATA(DataSlimeTownFountain);

}  // namespace kelvrax
