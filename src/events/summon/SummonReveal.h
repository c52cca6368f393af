// Shows what the summoning of relics has brought, one after the other, each with the blessing of its draw.
//   OpenUIForm(EnumUIForm::RelicLimitedSummonUI, RelicLimitedSummonUIOneOpenParam{.RewardsDtos = prizes, …});
#pragma once

#include <functional>
#include <vector>

#include "data/player/rewards/RewardsDto.h"

namespace kelvrax {

struct RelicLimitedSummonUIOneOpenParam {
    bool IsSkip = false;        // they are there at once
    std::vector<int> AddBless;  // of each draw
    std::vector<RewardsDto> RewardsDtos;
    std::function<void()> OnClosed;
};

}  // namespace kelvrax
