/*
 * Keeps the belt in a stored session and exchanges balls, hits and prizes with the server.
 * Launches, syncs and claims go through trades, whose answers update the session, while hits and
 * drops are stored locally first. Each new request waits for older ones of its kind to settle, and
 * a sync also tries to settle an open claim. Hits must be told before a fresh state is stored,
 * because that replaces the slots and clears the untold marks.
 */
#include "minigames/hunt/TreasureHunt.h"

#include "data/player/Dots.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/materials/MaterialSync.h"
#include "data/player/materials/ServerTook.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/slimes/Slimes.h"
#include "data/tables/heroes/DataTower.h"
#include "framework/StartStep.h"
#include "framework/storage/StoreNowOrLater.h"
#include "framework/text/NumberUtil.h"
#include "minigames/hall/MiniGameController.h"

namespace kelvrax {
namespace {

using HuntData = TreasureHuntSessionData;
using HuntSession = Single<HuntData>;

// Joins purpose, session, cycle and a fresh id, as in "TreasureHuntSync.s1.7." and the id. Two
// calls give different codes even for the same session; without a config the cycle is 0.
std::string Code(const char* what) {
    const MiniGameDetailInfoResp* config = MiniGame::Get("dragon").Config();
    return fmt::format("{}.{}.{}.{}", what, TreasureHunt::Session().sessionId,
                       config ? config->baseInfo.cycleId.value_or(0) : 0, NumberUtil::GenShortUuid());
}

// The dots are told after the commit, so their check reads the stored session.
void Change(const std::function<void(HuntData&)>& change) {
    HuntSession::Change(change);
    DBComponent::AfterCommit([] { Fire(DotsChanged{}); });
}

// Replaces the belt with the server's and drops all local marks of hits, so it may run only when
// those are told. It leaves isLoaded alone: a ball already paid for outlasts a new belt.
template <class Answer>
void Keep(const Answer& answer) {
    Change([&](HuntData& session) {
        session.sessionId = answer.sessionId;
        session.rewardSlots = answer.rewardSlots;
        // An unclaimed slot without hits left would break at the first touch. With a hitCount of 3
        // and none remaining it gets 3 again; with a hitCount of 0 it gets 1.
        for (TreasureHuntRewardSlotDto& slot : session.rewardSlots)
            if (!slot.claimed && slot.remainingHits < 1) slot.remainingHits = std::max(slot.hitCount, 1);
        session.pendingCount = answer.pendingCount;
        session.broken.clear();
        session.isUntold = false;
        // The dot for prizes compares this with the current run, so prizes of an earlier one don't
        // light it.
        session.run = MiniGame::Get("dragon").Run().id;
    });
}

// Books the spent ball and marks it as loaded in the same grant. An answer that comes late
// therefore still leaves a ball to drop.
void TakeBall(const TreasureHuntAsk&, const TreasureHuntLaunchResp& launched, Grant& grant) {
    grant.With([balance = launched.balance] {
        ServerTook(
            EnumMaterial::DragonBalls, 1, balance,
            {"use", "dragon_nest_magic_orb_window", "mini_game_dragon_nest_magic_orb_treasure_hunt", "", "material"});
        Change([](HuntData& session) { session.isLoaded = true; });
    });
}
const Trade launchTrade(MiniGameApi::TreasureHuntLaunch, TakeBall);

void TakeHits(const TreasureHuntProgress&, const SyncTreasureHuntProgressResp& belt, Grant& grant) {
    grant.With([belt] { Keep(belt); });
}
const Trade syncTrade(MiniGameApi::SyncTreasureHuntProgress, TakeHits);

void TakePrizes(const TreasureHuntClaim&, const ClaimTreasureHuntPendingResp& claimed, Grant& grant) {
    // A prize with a code is added only if the grant finds that code new; one without a code is
    // added each time.
    for (const TreasureHuntClaimedRewardItemDto& prize : claimed.rewards)
        if (prize.code.empty() || grant.IsFirst(prize.code)) grant.Add(prize.materialId, prize.materialCount);
    // Only the server's count goes to zero. Prizes in broken, which it hasn't heard of, still
    // count for HasPrizes.
    grant.With([] { Change([](HuntData& session) { session.pendingCount = 0; }); });
}
const Trade claimTrade(MiniGameApi::ClaimTreasureHuntPending, TakePrizes,
                       {.Action = "get",
                        .Screen = "dragon_nest_magic_orb_window",
                        .Source = "mini_game_dragon_nest_magic_orb_treasure_hunt",
                        .ItemId = "treasure_hunt_claim",
                        .Type = "material"});

// Lists unlocked towers of rarity "SS" that aren't excluded; an id without a row in the table is
// skipped.
std::vector<std::int32_t> GetOwnedSsTowerIds() {
    std::vector<std::int32_t> owned;
    const std::vector<int> excluded = RewardUtil::GetExcludeShardSlimeIds();
    for (const TowerDataDto* slime : MemberDataManager::GetAllTowerInfo()) {
        const TowerData* tower = GetData<DataTower>().GetTowerData(slime->TowerId);
        if (slime->Unlock && tower && tower->RarityLevel == "SS" && std::ranges::count(excluded, slime->TowerId) == 0)
            owned.push_back(slime->TowerId);
    }
    return owned;
}

const Dot prizes("dragon.hunt", [] {
    const EventRun run = MiniGame::Get("dragon").Run();
    return run.IsOn() && TreasureHunt::Session().HasPrizes() && TreasureHunt::Session().run == run.id;
});

// The game may have ended while balls were falling.
Task<> TellLeft() {
    if (TreasureHunt::Session().isUntold) co_await TreasureHunt::SyncProgress();
}
const StartStep telling(StartTurn::Loads, "the hits in the claw machine", TellLeft);

constexpr int NoAnswer = Reply<Nothing>::NoAnswer;

}  // namespace

// Outside the open phase nothing can fall, whatever is in stock. Inside it, a stock of 4 and a
// loaded ball make 5.
std::int64_t TreasureHunt::Balls() {
    if (MiniGame::Get("dragon").Run().Now() != EventRun::Open) return 0;
    return MaterialDataManager::GetMaterialCount(EnumMaterial::DragonBalls) + (Session().isLoaded ? 1 : 0);
}

// If the sync fails, its code is returned and the state isn't fetched, since storing it would wipe
// the untold hits.
Task<int> TreasureHunt::GetState() {
    const int told = co_await SyncProgress();
    if (told != 0) co_return told;
    const auto state = co_await MiniGameApi::GetTreasureHuntState();
    if (state) StoreToShow([&state] { Keep(*state); });
    co_return state.Code();
}

Task<int> TreasureHunt::SyncProgress() {
    co_await claimTrade.Settle();  // its late answer would take newer prizes for claimed
    // If an earlier sync settles here, its answer has cleared isUntold, and the check below ends
    // with 0 instead of telling the same hits twice.
    const bool settled = co_await syncTrade.Settle();
    if (!settled) co_return NoAnswer;
    const HuntData& session = Session();
    if (!session.isUntold) co_return 0;
    std::vector<TreasureHuntPendingRewardDto> broken;
    // Prizes are listed in the order of the belt, not in that in which they broke.
    for (const TreasureHuntRewardSlotDto& slot : session.rewardSlots)
        if (std::ranges::count(session.broken, slot.slotId) > 0)
            broken.push_back({slot.materialId, slot.materialCount, slot.slotId});
    const TreasureHuntProgress ask{session.sessionId, rec::ToJson(session.rewardSlots), rec::ToJson(broken),
                                   Code("TreasureHuntSync")};
    const auto synced = co_await syncTrade(ask);
    co_return synced.Code();
}

Task<int> TreasureHunt::Launch() {
    const bool settled = co_await launchTrade.Settle();
    if (!settled) co_return NoAnswer;
    // Settling may have brought the answer to an earlier launch. That ball is used, and no second
    // one is taken.
    if (Session().isLoaded) co_return 0;
    // Gained balls are reported before the launch, as the balance in its answer is booked
    // afterwards.
    co_await MaterialSync::Instance().SendGains(EnumMaterial::DragonBalls);
    const TreasureHuntAsk ask{Session().sessionId, Code("TreasureHuntLaunch")};
    const auto launched = co_await launchTrade(ask);
    co_return launched.Code();
}

// From here on the ball is spent. If the game ends before this is stored, the ball still counts
// and the next launch costs nothing.
void TreasureHunt::Drop() {
    StoreNowOrLater([] { Change([](HuntData& session) { session.isLoaded = false; }); });
}

// With 2 hits left on slot 0, the ids 0, 1, 0 bring it to 1 and then 0; it becomes claimed and
// enters broken once. Hits on claimed or unknown slots change nothing and leave isUntold as it
// was.
void TreasureHunt::Hit(const std::vector<int>& slotIds) {
    const auto hit = [slotIds](HuntData& session) {
        for (const int id : slotIds) {
            const auto slot = std::ranges::find(session.rewardSlots, id, &TreasureHuntRewardSlotDto::slotId);
            if (slot == session.rewardSlots.end() || slot->claimed) continue;
            slot->remainingHits = std::max(slot->remainingHits - 1, 0);
            slot->claimed = slot->remainingHits == 0;
            if (slot->claimed) session.broken.push_back(id);
            session.isUntold = true;
        }
    };
    // The write may run later, so it holds its own copy of the ids and compares the sizes inside.
    // It uses the plain session change, so the dots are told only when a prize broke and not at
    // each hit.
    StoreNowOrLater([hit] {
        const std::size_t before = Session().broken.size();
        HuntSession::Change(hit);
        if (Session().broken.size() > before) DBComponent::AfterCommit([] { Fire(DotsChanged{}); });
    });
}

// No value means no answer, while an empty list means that nothing waits. The stored count is of
// the server's entries before they are merged.
Task<TreasureHunt::Pending> TreasureHunt::GetPending() {
    const TreasureHuntSession ask{Session().sessionId};
    const auto answer = co_await MiniGameApi::GetTreasureHuntPendingRewards(ask);
    if (!answer) co_return std::nullopt;
    const auto count = static_cast<std::int32_t>(answer->pendingRewards.size());
    Change([count](HuntData& session) { session.pendingCount = count; });
    std::vector<RewardsDto> rewards;
    for (const TreasureHuntPendingRewardDto& prize : answer->pendingRewards)
        rewards.push_back(RewardUtil::GetMaterialReward(prize.materialId, prize.materialCount));
    co_return RewardUtil::MergeRewards(std::move(rewards));
}

// The session is updated by the trade when the answer comes, so callers only have to show the
// result.
TreasureHunt::Claimed TreasureHunt::Claim() {
    return claimTrade({Session().sessionId, Code("TreasureHuntClaimPending"), rec::ToJson(GetOwnedSsTowerIds())});
}

bool TreasureHunt::IsClaimOpen() {
    return claimTrade.IsOpen();
}
Task<bool> TreasureHunt::SettleClaim() {
    return claimTrade.Settle();
}

}  // namespace kelvrax
