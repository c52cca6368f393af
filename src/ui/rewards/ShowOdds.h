// Tells the player what a chest or a wheel may bring, and how likely: ShowOdds(chest.GetRewardProbabilities());
#pragma once

#include "data/player/rewards/RewardProbability.h"

namespace kelvrax {

void ShowOdds(RewardProbabilityPageVo page);
std::string OddsText(float percent, int decimals);  // "12.5%"

}  // namespace kelvrax
