// The pass that came before: a free track and one that is bought. Only old files are still in it; its levels are earned
// with waves or bought for gems.
#pragma once

#include <optional>
#include <vector>

#include "data/player/rewards/RewardsDto.h"
#include "data/tables/rows/PassRows.h"
#include "engine/motion/Task.h"

namespace kelvrax {

struct PassLevelDto {
    const DRSettingPass3* Row = nullptr;
    bool FreeReviceType = false, PayReviceType = false;    // taken
    bool CanReviceType = false, CanPayReviceType = false;  // waits
};

struct PassDto {
    bool OrderType = false;  // the paid track is bought
    int NowIndex = 0;        // the highest level that was reached
    int NowMemberExp = 0;    // towards the next one
    std::vector<PassLevelDto> PassLevelDtos;
};

class PassController {
public:
    static PassDto FindMemberPass();
    static bool HasReward();
    static engine::Task<bool> OrderPassLevel(int index);  // false: nothing has changed
    // None: that isn't to be had, or was taken.
    static std::optional<std::vector<RewardsDto>> ReviceRewardsDtos(int index, bool isFree);
    static void ForgetPaidRewards();  // that were taken, after a refund
};

}  // namespace kelvrax
