// What the slimes earn while the player is away, and for how long; and what an hour of it holds besides coins.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/IdleRewardRows.h"

namespace kelvrax {

class DataIdleRewards : public DataBase {
public:
    const std::vector<DRSettingIdelRewardRatio>& Sources() const { return sources_.GetAllDataRows(); }
    const std::vector<DRSettingQuickEarning>& QuickEarnings() const { return quick_.GetAllDataRows(); }
    int MaxMinutes() const {  // 0 without rows
        int most = 0;
        for (const DRSettingLeaveBox& row : caps_) most = std::max(most, row.MaxTimes);
        return most;
    }

private:
    Table<DRSettingIdelRewardRatio> sources_{*this};
    Table<DRSettingQuickEarning> quick_{*this};
    Table<DRSettingLeaveBox> caps_{*this};
};
REGISTER_DATA(DataIdleRewards);

}  // namespace kelvrax
