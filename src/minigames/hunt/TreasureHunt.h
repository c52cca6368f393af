// The belt of the claw machine, as the server keeps it for the player. Hits are stored as balls deal them, and told
// when all balls have landed, or at the next start: what a prize needs only falls, and a broken one waits to be taken.
//   if (const int code = co_await TreasureHunt::GetState()) …             before the machine is shown
//   const auto launch = co_await TreasureHunt::Launch();                  takes a ball
//   TreasureHunt::Hit(slotId);                                            for each ball that hits it
//   const int code = co_await TreasureHunt::SyncProgress();               a broken belt makes room for the next one
//   const auto won = co_await TreasureHunt::Claim();  ShowRewards(won.Rewards);
#pragma once

#include "data/player/rewards/Trade.h"
#include "minigames/hall/MiniGame.h"
#include "net/minigames/TreasureHuntApi.h"

namespace kelvrax {

struct TreasureHuntSessionData : StoredRecord {
    static constexpr const char* Stored = "Vantor_TreasureHuntSessionData";
    std::string sessionId;
    std::vector<TreasureHuntRewardSlotDto> rewardSlots;
    std::int32_t pendingCount = 0;  // prizes that wait, also those that the server hasn't heard of
    bool isUntold = false;          // hits that it hasn't
    FIELDS_AFTER(StoredRecord, sessionId, rewardSlots, pendingCount, isUntold)
};

class TreasureHunt {
public:
    using Launched = Trade<TreasureHuntAsk, TreasureHuntLaunchResp>::Result;
    using Claimed = Trade<TreasureHuntClaim, ClaimTreasureHuntPendingResp>::Result;

    static const TreasureHuntSessionData& Session() { return Single<TreasureHuntSessionData>::Get(); }
    static Task<int> GetState();  // both: the server's code
    static Task<int> SyncProgress();

    static Launched Launch();
    static bool Hit(int slotId);  // true: that broke it
    static Claimed Claim();
};

}  // namespace kelvrax
