// The two chests on the pinball table: how often each was hit in this run of the dragon nest, and what is in it.
#pragma once

#include <vector>

#include "data/player/rewards/RewardsDto.h"

namespace kelvrax::PinballChests {

enum Tier { Yellow = 1, Purple = 2 };

struct Progress {
    int hits = 0;
    int completedLaunchSeq = 0;  // the launch of the ball that has opened it; 0: it is shut
};
Progress Get(Tier chest);
void Set(Tier chest, Progress progress);

int GetHitCount(Tier chest);  // that it takes
std::vector<RewardsDto> RollChestRewards(Tier chest);

}  // namespace kelvrax::PinballChests
