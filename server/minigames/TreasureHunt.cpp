// The claw machine: everybody has a belt of prizes. Hits that a prize still needs only ever fall, a broken one pays
// once, and when all are broken the next belt comes.
#include "engine/device/SafeFile.h"
#include "net/minigames/TreasureHuntApi.h"
#include "server/Assets.h"
#include "server/Restored.h"
#include "server/Serve.h"
#include "server/minigames/MiniGames.h"

namespace kelvrax::server {
namespace {

constexpr int DragonBall = EnumMaterial::DragonBalls;

struct HuntRules {
    std::vector<std::int32_t> hits;  // that the prizes of a belt need, from the first to the last
    std::vector<std::string> belts;  // one after the other, and again
    FIELDS(hits, belts)
};
struct HuntDraws {
    HuntRules treasureHunt;
    FIELDS(treasureHunt)
};

// Kept by run. The slots are those of the present belt only, while pending gathers prizes across
// belts until they are taken.
struct Hunt {
    std::int32_t belt = 0;  // 0: the first one isn't laid yet
    std::vector<TreasureHuntRewardSlotDto> slots;
    std::vector<TreasureHuntPendingRewardDto> pending;
    FIELDS(belt, slots, pending)
};
constexpr const char* HuntName = "treasureHunt";
const Restored hunts(HuntName);

// Belts count from 1 and repeat: with three of them, belt 4 takes index (4 - 1) % 3 = 0. Neither
// list of the rules may be empty, since both sizes are divisors.
std::vector<TreasureHuntRewardSlotDto> Lay(int belt) {
    static const HuntRules rules =
        rec::FromJson<HuntDraws>(engine::SafeFile::Read("content/server/draws.json")).treasureHunt;
    std::vector<TreasureHuntRewardSlotDto> slots;
    std::istringstream prizes(rules.belts[static_cast<std::size_t>(belt - 1) % rules.belts.size()]);
    for (std::string prize; std::getline(prizes, prize, '#');) {
        TreasureHuntRewardSlotDto slot;
        slot.slotId = static_cast<std::int32_t>(slots.size());
        slot.materialId = std::atoi(prize.c_str());
        slot.materialCount = std::atoi(prize.c_str() + prize.find('&') + 1);
        // The size before push_back is the index of this prize. The hits start over when a belt
        // has more prizes than there are numbers.
        slot.hitCount = slot.remainingHits = rules.hits[slots.size() % rules.hits.size()];
        slots.push_back(slot);
    }
    return slots;
}

std::string RunNow(const Caller& caller) {
    return MiniGames::RunKey(caller, "dragon");
}

// Prizes that nobody has taken wait in the next run.
Hunt HuntOf(Caller& caller, const std::string& run) {
    Hunt hunt = caller.Load<Hunt>(HuntName, run);
    if (hunt.belt > 0) return hunt;
    hunt = {1, Lay(1), {}};
    const auto before = caller.LoadAll<Hunt>(HuntName);  // by run: the last one has those of all others
    if (!before.empty()) hunt.pending = before.rbegin()->second.pending;
    return hunt;
}
// Such as "dragon.132.2" for the second belt of run 132; TakeHits cuts it at the last dot.
std::string SessionOf(const std::string& run, const Hunt& hunt) {
    return fmt::format("{}.{}", run, hunt.belt);
}
std::int64_t Balls(Caller& caller) {
    return Assets::Get(caller, fmt::format("mt.{}", DragonBall)).leftInTime;
}

TreasureHuntStateResp TellState(Caller& caller, const Nothing&) {
    const Hunt hunt = HuntOf(caller, RunNow(caller));
    auto state = caller.Configured<TreasureHuntStateResp>("miniGame.getTreasureHuntState");
    state.sessionId = SessionOf(RunNow(caller), hunt);
    state.dragonBalls = Balls(caller);
    state.rewardSlots = hunt.slots;
    state.hasPending = !hunt.pending.empty();
    state.pendingCount = static_cast<std::int32_t>(hunt.pending.size());
    return state;
}

// Only takes the ball and leaves the belt as it is; what the ball hit comes later through
// TakeHits.
TreasureHuntLaunchResp DropBall(Caller& caller, const TreasureHuntAsk& ask) {
    MiniGames::MustBeOpen(caller, "dragon");
    if (Balls(caller) < 1) throw Refusal(MiniGameApi::NotEnough, "There are no dragon balls left");
    const AssetInfoDto balance = Assets::Grant(caller, DragonBall, -1, ask.uniqueCode);
    return {balance.leftInTime, balance};
}

// What the game tells can lower the hits but not raise them: with 3 left, 5 stays 3, 1 becomes 1,
// and claimed makes it 0. A slot already claimed is passed over, so it pays no second time.
void TakeHit(Hunt& hunt, const TreasureHuntRewardSlotDto& told, std::int64_t now) {
    const auto slot = std::ranges::find(hunt.slots, told.slotId, &TreasureHuntRewardSlotDto::slotId);
    if (slot == hunt.slots.end() || slot->claimed) return;
    slot->remainingHits = told.claimed ? 0 : std::clamp(told.remainingHits, 0, slot->remainingHits);
    slot->claimed = slot->remainingHits == 0;
    if (!slot->claimed) return;
    // Prizes broken in one call may share the time, so the slot sets their codes apart.
    const std::string code = fmt::format("hunt.{}.{}", now, slot->slotId);
    hunt.pending.push_back({slot->materialId, slot->materialCount, slot->slotId, code});
}

// Of another belt than the last one of its run nothing counts any more. The run may be over by now.
SyncTreasureHuntProgressResp TakeHits(Caller& caller, const TreasureHuntProgress& ask) {
    const std::string now = RunNow(caller), run = ask.sessionId.substr(0, ask.sessionId.rfind('.'));
    Hunt hunt = HuntOf(caller, run);
    if (run <= now && ask.sessionId == SessionOf(run, hunt)) {
        for (const auto& told : rec::FromJson<std::vector<TreasureHuntRewardSlotDto>>(ask.rewardSlots))
            TakeHit(hunt, told, caller.Milliseconds());
        // The next belt changes the session, so a late report about the old one no longer matches
        // and counts for nothing. Belt, slots and prizes are then stored together.
        if (std::ranges::all_of(hunt.slots, &TreasureHuntRewardSlotDto::claimed)) hunt.slots = Lay(++hunt.belt);
        caller.Store(HuntName, hunt, run);
    }
    // Comes after the Store, so that a hunt only now beginning in the present run can take over
    // prizes just won in the old one.
    if (run != now) hunt = HuntOf(caller, now);
    return {SessionOf(now, hunt), Balls(caller), hunt.slots, !hunt.pending.empty(),
            static_cast<std::int32_t>(hunt.pending.size())};
}

TreasureHuntPendingRewardsResp TellPrizes(Caller& caller, const TreasureHuntSession&) {
    return {HuntOf(caller, RunNow(caller)).pending};
}

// Hands out all that is pending at once, whatever the request says. The answer lists the prizes
// with their codes; no balance is changed here.
ClaimTreasureHuntPendingResp GivePrizes(Caller& caller, const TreasureHuntClaim&) {
    Hunt hunt = HuntOf(caller, RunNow(caller));
    if (hunt.pending.empty()) throw Refusal(MiniGameApi::AlreadyTaken, "There is nothing to take");
    ClaimTreasureHuntPendingResp given;
    for (const TreasureHuntPendingRewardDto& prize : std::exchange(hunt.pending, {}))
        given.rewards.push_back({prize.materialId, prize.materialCount, prize.code});
    // Also fixes a hunt that was new in this run. Otherwise HuntOf would copy the prizes of the
    // run before again, and they could be taken twice.
    caller.Store(HuntName, hunt, RunNow(caller));
    return given;
}

const Serve state(MiniGameApi::GetTreasureHuntState, TellState), launch(MiniGameApi::TreasureHuntLaunch, DropBall),
    progress(MiniGameApi::SyncTreasureHuntProgress, TakeHits),
    prizes(MiniGameApi::GetTreasureHuntPendingRewards, TellPrizes),
    claimPrizes(MiniGameApi::ClaimTreasureHuntPending, GivePrizes);

}  // namespace
}  // namespace kelvrax::server
