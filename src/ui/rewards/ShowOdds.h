// Tells the player what a chest or a wheel may bring, and how likely: ShowOdds(chest.GetRewardProbabilities());
#pragma once

#include "data/player/rewards/RewardProbability.h"

namespace kelvrax {

void ShowOdds(RewardProbabilityPageVo page);

}  // namespace kelvrax
