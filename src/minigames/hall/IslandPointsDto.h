// What the player has taken for the points of a mini-game.
#pragma once

#include "data/player/Value.h"

namespace kelvrax {

struct IslandPointsRemoteRecordDto {
    std::int32_t RemoteRewardId = 0, RemoteCycleCount = 0, RemoteCycleTotalPoint = 0;  // points that it has used up
    FIELDS(RemoteRewardId, RemoteCycleCount, RemoteCycleTotalPoint)
};

struct IslandPointsDto {
    std::int32_t CycleId = 0;  // what was taken in another run says nothing
    std::int32_t FullRewardClaims = 0, CycleRewardsCount = 0;
    std::vector<std::int32_t> RewardIdList;
    std::int64_t FullRewardClaimPoint = 0;
    std::map<std::int32_t, IslandPointsRemoteRecordDto> RemoteCycleRewardsCountMap;  // by Loop::id
    FIELDS(CycleId, FullRewardClaims, CycleRewardsCount, RewardIdList, FullRewardClaimPoint, RemoteCycleRewardsCountMap)
};

}  // namespace kelvrax
