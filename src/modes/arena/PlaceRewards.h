// What the places of a ranking bring, for the page that lists it, which mini-games have as well:
//   OpenUIForm(EnumUIForm::PVPRankReward, PlaceRewards{.bands = rewards, .selfRank = 12});
#pragma once

#include "net/ArenaApi.h"

namespace kelvrax {

struct PlaceRewards {
    std::vector<PvpRewardDto> bands;
    int selfRank = -1;  // none
};

}  // namespace kelvrax
