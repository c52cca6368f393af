// What is free in the shops of the week and of the month: something else each time that they begin anew, and never the
// same in both.
#pragma once

#include "data/player/gifts/GiftActivityVo.h"

namespace kelvrax {

class DailyShopController {
public:
    static void checkDailyShopCycleRefresh(const std::vector<int>& actIds);  // draws where a new time has begun
    static void refreshNewRewardsDtos(int actId);                            // in any case

    static std::vector<RewardsDto> FreeRewards(const GiftBagVo& bag);  // of a bag that leaves them open
};

}  // namespace kelvrax
