// What the points of a game bring: each step of the table once, and after the last one the server's, again and again.
//   const std::vector<RewardsDto> given = co_await PointsRewards(golf).ClaimAll();
#pragma once

#include "data/player/ladders/Ladder.h"
#include "minigames/hall/MiniGame.h"

namespace kelvrax {

Ladder PointsRewards(const MiniGame& game);

struct IslandPointsRewardDto {  // a line of their list
    std::int64_t NowCondition = 0, TotalCondition = 0;
    std::vector<kelvrax::RewardsDto> RewardsDtos;
    bool ShowCompleteType = true;         // false: comes again, every so many points
    int LoopNum = 0, ReceiveLoopNum = 0;  // so often, 0: for ever; and so often already
};
std::vector<IslandPointsRewardDto> GetPointsRewardInfo(const MiniGame& game);
std::optional<IslandPointsRewardDto> GetPointsRewardInfoCycle(const MiniGame& game);

}  // namespace kelvrax
