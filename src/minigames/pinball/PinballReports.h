// What the statistics hear of the games in the dragon nest.
#pragma once

#include "data/player/AppMetricaDataDto.h"
#include "data/player/rewards/RewardsDto.h"

namespace kelvrax::PinballReports {

AppMetricaDataDto Metrica(std::string itemId);  // where goods of the pinball come from

// A round of the pinball, or a prize of the claw machine: then without a multiplier.
void dragon_orb_action(std::string_view game, const std::vector<RewardsDto>& rewards, int multiplier = 0);

}  // namespace kelvrax::PinballReports
