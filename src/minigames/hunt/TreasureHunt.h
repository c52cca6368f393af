// The belt of the claw machine, as the server keeps it for the player. Hits are stored as balls deal them, and told
// when all balls have landed, or at the next start: what a prize needs only falls, and a broken one waits to be taken.
//   if (const int code = co_await TreasureHunt::GetState()) …             before the machine is shown
//   const int code = co_await TreasureHunt::Launch();                     the server takes a ball
//   TreasureHunt::Drop();                                                 it falls
//   TreasureHunt::Hit({0, 1, 0});                                         balls hit prizes; this one twice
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
    std::int32_t pendingCount = 0;     // prizes that wait at the server
    std::vector<std::int32_t> broken;  // slots whose prizes it hasn't heard of
    bool isUntold = false;             // hits that it hasn't
    bool isLoaded = false;             // it has taken a ball that didn't fall yet
    std::string run;                   // in which the machine was like that
    FIELDS_AFTER(StoredRecord, sessionId, rewardSlots, pendingCount, broken, isUntold, isLoaded, run)

    bool HasPrizes() const { return pendingCount > 0 || !broken.empty(); }
};

class TreasureHunt {
public:
    using Pending = std::optional<std::vector<RewardsDto>>;  // none: the server doesn't answer
    using Claimed = Trade<TreasureHuntClaim, ClaimTreasureHuntPendingResp>::Result;

    static const TreasureHuntSessionData& Session() { return Single<TreasureHuntSessionData>::Get(); }
    static std::int64_t Balls();  // that can fall now, with one that the server has taken already

    // The server's code. What it hasn't answered yet is asked again first, so that nothing is taken twice.
    static Task<int> GetState();
    static Task<int> Launch();
    static Task<int> SyncProgress();

    static void Drop();
    static void Hit(const std::vector<int>& slotIds);

    static Task<Pending> GetPending();
    static Claimed Claim();
    static bool IsClaimOpen();        // one that had no answer yet
    static Task<bool> SettleClaim();  // asks again; false: it still has none
};

}  // namespace kelvrax
