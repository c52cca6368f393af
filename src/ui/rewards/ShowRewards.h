// Shows the player what has just been given: ShowRewards(grant.Commit());
#pragma once

#include <functional>
#include <vector>

#include "data/player/rewards/RewardsDto.h"

namespace kelvrax {

// `seen` is called when the player has closed it, at once where there is nothing to show.
void ShowRewards(std::vector<RewardsDto> rewards, std::function<void()> seen = {});

}  // namespace kelvrax
