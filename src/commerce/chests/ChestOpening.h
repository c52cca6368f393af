// How a chest of the shop opens, whichever it is: it trembles, light in the colour of its prize falls out of it, and
// there it is. After several of them all are shown together. What it held is the player's already.
//   ShowOpening({.ChestType = "EpicChests", .RewardsDtos = drawn});
// "ArtifactChests" opens with a sound of its own, and the first of them leads to the slime that will carry its
// artifact.
#pragma once

#include <string>
#include <vector>

#include "data/player/rewards/RewardsDto.h"

namespace kelvrax {

struct ChestParamData {
    std::string ChestType;                // the layout of the chest in the shop: what it looks like
    std::vector<RewardsDto> RewardsDtos;  // in the order drawn
    bool IsGuideOpen = false;             // the player's first one: it leads to the equipment
};

void ShowOpening(ChestParamData chest);
bool TellIfBarred();  // restricted users open none, and read why

}  // namespace kelvrax
