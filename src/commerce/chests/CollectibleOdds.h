// The page of chances of a wheel that holds artifacts or relics: under the title of their quality, the best first,
// whole ones apart from their fragments.
#pragma once

#include "data/player/rewards/RewardProbability.h"

namespace kelvrax {

RewardProbabilityPageVo ArtifactOdds(int eventId);
RewardProbabilityPageVo RelicOdds(int eventId);

}  // namespace kelvrax
