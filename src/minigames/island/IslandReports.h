// What the statistics hear of the island.
#pragma once

#include "data/player/rewards/RewardsDto.h"
#include "net/minigames/IslandApi.h"

namespace kelvrax::IslandReports {

// A roll has brought its prize.
void monopoly_dice_roll(const IslandGameDicesInfoDto& roll, const std::vector<RewardsDto>& rewards);

}  // namespace kelvrax::IslandReports
