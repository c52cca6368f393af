// What the boss challenge has brought, once more for an advert. The layout has two buttons for that, btnGet and
// btnGet2, and two pictures of what it costs.
#pragma once

#include "data/player/rewards/RewardsDto.h"
#include "engine/app/View.h"
#include "store/AppLovinUtility.h"

namespace kelvrax {

void OfferAgain(engine::View& result, bool brings);  // nobody watches an advert for nothing
AppLovinUtility::Answer WatchForAgain();
void GiveAgain(std::vector<RewardsDto> won, bool swept = false);

}  // namespace kelvrax
