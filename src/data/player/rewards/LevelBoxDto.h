// The chest that waits at a wave of a world.
#pragma once

#include "data/player/rewards/RewardsDto.h"

namespace kelvrax {

struct LevelBoxDto {
    int boxId = 0;
    int worldId = 0;      // of the table
    int realWorldId = 0;  // as the player counts them
    int levelId = 0;      // the wave
    std::vector<RewardsDto> rewards;
    int reviceType = 0;     // 1 not yet taken, 2 taken
    int conditionType = 0;  // 1: the player has come that far

    bool CanClaim() const { return reviceType == 1 && conditionType == 1; }
};

}  // namespace kelvrax
