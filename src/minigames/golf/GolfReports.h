// What the statistics hear of golf.
#pragma once

#include "minigames/golf/GolfShots.h"

namespace kelvrax::GolfReports {

void golf_hit(const GolfShot& shot, const std::vector<RewardsDto>& won);

}  // namespace kelvrax::GolfReports
