// How much of some materials a day may bring. Battles ask before something drops, claims cut their rewards down to what
// is left; a table says which materials, how many, and from what kinds of play. Today's counts stand with the player's
// small things.
#pragma once

#include "data/player/rewards/RewardsDto.h"
#include "engine/motion/Task.h"

namespace kelvrax {

enum class MaterialDailyLimitSource { Chapter = 1, AutoBattle = 2, LeaveBox = 4, BossChallenge = 8, Dungeon = 16 };

class MaterialDropDailyLimitHelper {
public:
    // Of what an enemy is about to drop; counted as gained. An item is "m-" and the material's id.
    static int GetGrantableCount(const std::string& itemKey, int requestedCount, MaterialDailyLimitSource source);
    // What remains is counted as gained, so its grant belongs into the same transaction. Random stones become what they
    // turn out to be.
    static void ApplyDailyMaterialLimitsToRewards(std::vector<RewardsDto>& rewards, MaterialDailyLimitSource source);

    static bool ShouldShowRewardPreviewByAcquireLimit(const std::string& propCode);
    static int GetDailyAcquiredCount(const std::string& itemKey);

    // The server counts what it keeps, for all devices of the player. False: it didn't answer.
    static engine::Task<bool> SyncDailyDropCountsFromServer();
};

}  // namespace kelvrax
