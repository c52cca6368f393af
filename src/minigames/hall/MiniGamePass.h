// The pass of a game's run: layers that points reach, with two tracks of rewards. Both are bought, and each brings
// something at once. What was claimed belongs to one run of one game.
//   PassRewards(golf).ClaimAll()
#pragma once

#include "data/player/ladders/Ladder.h"
#include "minigames/hall/MiniGame.h"

namespace kelvrax {

// A layer, and as the last one of a run what comes with the purchase.
struct MiniGamePassRewardRecord : StoredRecord {
    static constexpr const char* Stored = "Vantor_MiniGamePassRewardRecord";
    std::string miniGameEnum;
    std::int32_t cycleId = 0;
    std::int64_t itemId = 0;
    std::int32_t layerNum = 0, point = 0;
    std::string rewards1, rewards2;                   // premium, ultimate
    std::int32_t claimStatus1 = 0, claimStatus2 = 0;  // 1: taken
    FIELDS_AFTER(StoredRecord, miniGameEnum, cycleId, itemId, layerNum, point, rewards1, rewards2, claimStatus1,
                 claimStatus2)
};

constexpr int PremiumTrack = 1, UltimateTrack = 2;  // of the ladder; none is free

Ladder PassRewards(const MiniGame& game);
std::vector<MiniGamePassRewardRecord> GetMiniGamePassRewards(const MiniGame& game);  // none: it has no pass
std::string GetMiniGamePassOrderId(const MiniGame& game, int track);                 // that paid for it; none: empty
inline bool GetMiniGamePassPurchased(const MiniGame& game, int track) {
    return !GetMiniGamePassOrderId(game, track).empty();
}

}  // namespace kelvrax
