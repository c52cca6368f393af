// What the statistics hear of events that sell draws.
#pragma once

#include "data/player/events/SummonEvent.h"

namespace kelvrax::SummonReports {

void gacha_action(const SummonEvent& event, int count, const std::vector<RewardsDto>& prizes);

}  // namespace kelvrax::SummonReports
