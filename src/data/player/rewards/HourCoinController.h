// Rewards that are worth an hour of the player's income, or a part of it, as the coins that they are.
#pragma once

#include "data/player/rewards/RewardsDto.h"

namespace kelvrax {

class HourCoinController {
public:
    static RewardsDto GetHourCoin(RewardsDto reward);                                  // others come back as they are
    static std::int64_t getHourCoinCountByItemId(int itemId, std::int64_t count = 1);  // the coins
    static bool CheckIsHourCoin(int material);  // of 12 minutes to 30 hours: counters take it as gold
    // Whether the player gets the coins at once. The others are kept as materials.
    static bool IsPaidOut(const RewardsDto& reward);
};

}  // namespace kelvrax
