// What the statistics hear of the slime town.
#pragma once

#include <string>
#include <vector>

#include "data/player/materials/Purchase.h"

namespace kelvrax::TownReports {

void Village(int buildingId, const std::string& action, int level);  // "build", "upgrade_hard", "open_activity"
void Upgraded(int buildingId, int oldLevel, const std::vector<Price>& cost);

}  // namespace kelvrax::TownReports
