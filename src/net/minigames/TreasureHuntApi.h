// The claw machine in the dragon nest. A session is one player's belt of prizes; hits on it are told as they fall.
#pragma once

#include "data/player/materials/MaterialDto.h"
#include "net/minigames/MiniGameApi.h"

namespace kelvrax {

struct TreasureHuntRewardSlotDto {
    std::int32_t slotId = 0, materialId = 0, materialCount = 0;
    std::int32_t hitCount = 0, remainingHits = 0;  // that break it; that are still needed
    bool claimed = false;                          // it is broken
    FIELDS(slotId, materialId, materialCount, hitCount, remainingHits, claimed)
};

struct TreasureHuntStateResp {
    std::string sessionId;
    std::int64_t cycleId = 0, dragonBalls = 0;
    std::vector<TreasureHuntRewardSlotDto> rewardSlots;
    bool hasPending = false;  // prizes wait
    std::int32_t pendingCount = 0;
    FIELDS(sessionId, cycleId, dragonBalls, rewardSlots, hasPending, pendingCount)
};

struct TreasureHuntAsk {
    std::string sessionId, uniqueCode;
    FIELDS(sessionId, uniqueCode)
};
struct TreasureHuntLaunchResp {
    std::int64_t dragonBalls = 0;
    AssetInfoDto balance;  // the same, as it was after this launch
    FIELDS(dragonBalls, balance)
};

struct TreasureHuntPendingRewardDto {
    std::int32_t materialId = 0, materialCount = 0, slotId = 0;
    std::string code;  // names it among all that were ever won
    FIELDS(materialId, materialCount, slotId, code)
};
struct TreasureHuntProgress {
    std::string sessionId;
    std::string rewardSlots = "[]", pendingRewards = "[]";  // JSON
    std::string uniqueCode;
    FIELDS(sessionId, rewardSlots, pendingRewards, uniqueCode)
};
struct SyncTreasureHuntProgressResp {
    std::string sessionId;
    std::int64_t dragonBalls = 0;
    std::vector<TreasureHuntRewardSlotDto> rewardSlots;
    bool hasPending = false;
    std::int32_t pendingCount = 0;
    FIELDS(sessionId, dragonBalls, rewardSlots, hasPending, pendingCount)
};

struct TreasureHuntSession {
    std::string sessionId;
    FIELDS(sessionId)
};
struct TreasureHuntPendingRewardsResp {
    std::vector<TreasureHuntPendingRewardDto> pendingRewards;
    FIELDS(pendingRewards)
};

struct TreasureHuntClaim {
    std::string sessionId, uniqueCode;
    std::string ownedTowerIds = "[]";  // JSON: slimes that the player has
    FIELDS(sessionId, uniqueCode, ownedTowerIds)
};
struct TreasureHuntClaimedRewardItemDto {
    std::int32_t materialId = 0, materialCount = 0;
    std::string code;  // as it had while it waited
    FIELDS(materialId, materialCount, code)
};
struct ClaimTreasureHuntPendingResp {
    std::vector<TreasureHuntClaimedRewardItemDto> rewards;
    std::vector<AssetInfoDto> remainAssets;
    FIELDS(rewards, remainAssets)
};

namespace MiniGameApi {

inline constexpr Endpoint<Nothing, TreasureHuntStateResp> GetTreasureHuntState{"/miniGame/getTreasureHuntState"};
inline constexpr Endpoint<TreasureHuntAsk, TreasureHuntLaunchResp> TreasureHuntLaunch{"/miniGame/treasureHuntLaunch"};
inline constexpr Endpoint<TreasureHuntProgress, SyncTreasureHuntProgressResp> SyncTreasureHuntProgress{
    "/miniGame/syncTreasureHuntProgress"};
inline constexpr Endpoint<TreasureHuntSession, TreasureHuntPendingRewardsResp> GetTreasureHuntPendingRewards{
    "/miniGame/getTreasureHuntPendingRewards"};
inline constexpr Endpoint<TreasureHuntClaim, ClaimTreasureHuntPendingResp> ClaimTreasureHuntPending{
    "/miniGame/claimTreasureHuntPendingV2"};

}  // namespace MiniGameApi
}  // namespace kelvrax
