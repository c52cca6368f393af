// The pass of an arena season: a free track and two that are bought, climbed with battles.
//   ArenaPass::Rewards().HasReward()
#pragma once

#include <cstdint>

#include "data/player/ladders/Ladder.h"
#include "framework/storage/StoredRecord.h"

namespace kelvrax {

enum class PvpPassTier { Free, Premium, Ultimate };

// A layer of which something was claimed, in one season
struct PvpPassRewardRecord : StoredRecord {
    static constexpr const char* Stored = "GameMain_Scripts_PVP_Dto_Pass_PvpPassRewardRecord";
    std::string premiumOrderId, ultimateOrderId;  // that paid for it
    std::int64_t arenaId = 0;
    std::int32_t layerNum = 0, point = 0;
    std::string freeRewards, premiumRewards, ultimateRewards;
    std::int32_t freeClaimStatus = 0, premiumClaimStatus = 0, ultimateClaimStatus = 0;  // 1: claimed
    FIELDS_AFTER(StoredRecord, premiumOrderId, ultimateOrderId, arenaId, layerNum, point, freeRewards, premiumRewards,
                 ultimateRewards, freeClaimStatus, premiumClaimStatus, ultimateClaimStatus)
};

// An order that has opened a track
struct PvpPassUnlockRecord : StoredRecord {
    static constexpr const char* Stored = "GameMain_Scripts_PVP_Dto_Pass_PvpPassUnlockRecord";
    std::string orderId;
    std::int64_t arenaId = 0;
    std::int32_t unlockType = 0;  // of PvpPassTier
    std::string rewards;          // that came at once
    std::int32_t claimStatus = 0;
    FIELDS_AFTER(StoredRecord, orderId, arenaId, unlockType, rewards, claimStatus)
};

class ArenaPass {
public:
    static Ladder Rewards();
    static bool HasUnlocked(PvpPassTier tier);
    static std::string GetUnlockOrderId(PvpPassTier tier);  // the last one; empty: none
};

}  // namespace kelvrax
