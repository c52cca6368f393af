// Nobody pays for random shards before the server has said which there are.
#pragma once

#include <vector>

#include "data/player/rewards/RewardsDto.h"
#include "engine/motion/Task.h"

namespace kelvrax {

engine::Task<bool> CanDrawShards(std::vector<RewardsDto> rewards);  // false: the player knows why

}  // namespace kelvrax
