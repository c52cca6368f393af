// What the statistics hear of travels.
#pragma once

#include <string>

#include "data/player/store/AutoBattleCards.h"

namespace kelvrax::TravelReports {

void travel_start(int multiplier, int chapterNumber, double travelTime);  // counts it
void travel_finish(int multiplier, int chapterNumber, double travelTime, const std::string& result,
                   const AutoBattleToClaimDto& toClaim);

}  // namespace kelvrax::TravelReports
