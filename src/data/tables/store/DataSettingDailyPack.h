// What each daily pack of the shop holds.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/PackRows.h"

namespace kelvrax {

class DataSettingDailyPack : public DataBase {
public:
    const std::string* GetReward(int storeId) const {  // null when no pack is sold so
        const DRSettingDailyPack* pack = byStore_.Find(storeId);
        return pack ? &pack->Rewards : nullptr;
    }

private:
    Table<DRSettingDailyPack> packs_{*this};
    Index<&DRSettingDailyPack::ProductId> byStore_{packs_};
};
REGISTER_DATA(DataSettingDailyPack);

}  // namespace kelvrax
