// For screens that show the server's own balance after a claim: they are given at once, and the screen is covered until
// the server has heard of them, or it turns out that it can't for now.
#pragma once

#include "data/player/AppMetricaDataDto.h"
#include "data/player/rewards/RewardsDto.h"
#include "engine/motion/Task.h"

namespace kelvrax {

engine::Task<std::vector<RewardsDto>> ChangeMaterialWithLoading(std::vector<RewardsDto> rewards,
                                                                AppMetricaDataDto metrica);

}  // namespace kelvrax
