// What DailyGift and DailyBoxGift are opened with: gifts that are taken as they are, or more of them for an advert.
#pragma once

#include <functional>
#include <vector>

#include "data/player/rewards/RewardsDto.h"

namespace kelvrax {

struct DailyClaim {
    std::vector<RewardsDto> Rewards;
    int Number = 1;                                               // of the day, or of the box
    std::function<std::vector<RewardsDto>(bool forAdvert)> Take;  // what was given; none: it has been taken
};

}  // namespace kelvrax
