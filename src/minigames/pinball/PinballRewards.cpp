/*
 * Keeps a stored note for each shot whose result is still open, so that leaving or a crash does
 * not cost the player its least reward. Launched writes the note; GrantPoints, GrantBalls or Ended
 * removes it once the result is known, and ExpectSlot adds one for the slot machine. PayLeft pays
 * whatever notes remain, at the start and on entering or leaving the game. Points go to the server
 * as requests that Flush waits for.
 */
#include "minigames/pinball/PinballRewards.h"

#include "data/player/Value.h"
#include "data/player/materials/MaterialSync.h"
#include "data/player/rewards/Trade.h"
#include "framework/StartStep.h"
#include "framework/storage/StoreNowOrLater.h"
#include "framework/text/NumberUtil.h"
#include "minigames/hall/MiniGameController.h"
#include "minigames/pinball/PinballReports.h"
#include "minigames/pinball/SlotMachineRewardUtility.h"
#include "net/minigames/PinballApi.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax::PinballRewards {
namespace {

using engine::Task;

struct PinballPendingRewardEntry {
    std::int32_t launchSeq = 0, rewardType = 0;
    std::int64_t points = 0;
    FIELDS(launchSeq, rewardType, points)
};
// Launch and reward type together identify an entry; Note keeps at most one of each pair. cycleId
// tells which run the entries belong to.
struct PinballPendingRewardStoreData {
    std::int32_t cycleId = 0;
    std::int32_t launchSeq = 0;  // the last one
    std::vector<PinballPendingRewardEntry> entries;
    FIELDS(cycleId, launchSeq, entries)
};
constexpr Value<PinballPendingRewardStoreData> InTheAir{"pinball.pending.rewards"};

void Added(const DragonNestPointsAsk&, const std::int64_t&, Grant&) {}  // screens have counted them already
const Trade points(PinballApi::AddDragonNestPoints, Added);

void Forget(PinballPendingRewardStoreData& all, int launch, Kind kind) {
    std::erase_if(all.entries, [=](const PinballPendingRewardEntry& entry) {
        return entry.launchSeq == launch && entry.rewardType == static_cast<int>(kind);
    });
}

void Note(PinballPendingRewardStoreData& all, int launch, Kind kind, std::int64_t least) {
    // Replaces an older note instead of adding to it: 300 followed by 500 leaves 500. An amount of
    // 0 just removes it.
    Forget(all, launch, kind);
    if (least > 0) all.entries.push_back({launch, static_cast<int>(kind), least});
}

void Send(int cycle, int launch, Kind kind, std::int64_t count) {
    const char* name = kind == Kind::Bottom ? "Bottom" : "Slot";
    // Run, launch and kind make a request readable, and the random end keeps two for the same
    // launch apart.
    points.AskLater({count, fmt::format("{}.{}.{}.{}", cycle, launch, name, NumberUtil::GenShortUuid())});
}

// What the player brings along from the last visit is the server's before it tells how they stand.
Task<bool> Prepare() {
    if (!CanEnter()) co_return false;
    PayLeft();
    // Asked before Flush, which settles the open points. If there were any, the game is loaded
    // again to get the standing that includes them.
    const bool isNew = points.IsOpen();
    const bool confirmed = co_await Flush();
    if (!confirmed) ShowNoAnswer("Not connected to internet! Please connect and retry!");
    if (confirmed && isNew) co_await MiniGameController::Load(MiniGame::Get("dragon"));
    co_return confirmed;
}
const bool preparing = engine::Registry<MiniGameEntry>::Add("dragon", {Prepare});

const StartStep paying(StartTurn::Loads, "the pinballs in the air", PayLeft);

}  // namespace

bool CanEnter() {
    if (SlotMachineRewardUtility::GetRemote()) return true;
    ShowTip("Mini game configuration is incomplete.");
    return false;
}

int CycleId() {
    const MiniGameDetailInfoResp* config = MiniGame::Get("dragon").Config();
    // 0 stands for no known run, and PayLeft then waits.
    return config ? config->baseInfo.cycleId.value_or(0) : 0;
}

int Launched(std::int64_t leastPoints) {
    int launch = 0;
    InTheAir.Change([&](PinballPendingRewardStoreData& all) {
        // Notes from an earlier run are dropped at the first shot of a new one. The launch number
        // is not reset and goes on counting.
        if (all.cycleId != CycleId()) all.entries.clear();
        all.cycleId = CycleId();
        launch = ++all.launchSeq;
        Note(all, launch, Kind::Bottom, leastPoints);
    });
    return launch;
}

void Ended(int launch) {
    InTheAir.Change([launch](PinballPendingRewardStoreData& all) { Forget(all, launch, Kind::Bottom); });
}

void GrantPoints(int launch, Kind kind, std::int64_t count) {
    // Removing the note and filing the request must succeed or fail together; otherwise the points
    // could be paid twice or lost.
    DBComponent::Transaction([=] {
        InTheAir.Change([=](PinballPendingRewardStoreData& all) { Forget(all, launch, kind); });
        // Takes the run stored with the shot, not the one that is current now.
        Send(InTheAir.Get().cycleId, launch, kind, count);
    });
}

void Count(std::int64_t count) {
    const MiniGame& nest = MiniGame::Get("dragon");
    MiniGameController::SetPoints(nest, nest.Points() + count);
}

void GrantBalls(int launch, std::int64_t dragonBalls) {
    Grant grant(PinballReports::Metrica("pinball_dragon_ball"));
    grant.Add(EnumMaterial::DragonBalls, dragonBalls);
    // The bottom note goes with the grant, so a ball that won dragon balls does not bring the
    // least points too.
    grant.With([launch] { Ended(launch); });
    grant.Commit();
}

void ExpectSlot(int launch, std::int64_t leastPoints) {
    InTheAir.Change([=](PinballPendingRewardStoreData& all) { Note(all, launch, Kind::Slot, leastPoints); });
}

void PayLeft() {
    StoreNowOrLater([] {});  // what still waits for the disk takes the place of its notes first
    const PinballPendingRewardStoreData left = InTheAir.Get();
    // While the run is unknown the notes stay, to be paid by a later call.
    if (left.entries.empty() || CycleId() == 0) return;
    DBComponent::Transaction([&left] {
        // Cleared before the run is compared, so notes from another run vanish unpaid. The loop
        // works on the copy in left.
        InTheAir.Change([](PinballPendingRewardStoreData& all) { all.entries.clear(); });
        if (left.cycleId != CycleId()) return;  // points end with their run
        for (const PinballPendingRewardEntry& entry : left.entries) {
            // Notes of 160 and 800 make two requests and raise the shown points by 960.
            Send(left.cycleId, entry.launchSeq, static_cast<Kind>(entry.rewardType), entry.points);
            Count(entry.points);  // the pass counts them, too, should the player not come back here
        }
    });
}

Task<bool> Flush() {
    // Points come first; without an answer for them the materials are not tried.
    const bool counted = co_await points.Settle();
    if (!counted) co_return false;
    for (const int material : {EnumMaterial::DragonBalls, EnumMaterial::DragonCoins}) {
        co_await MaterialSync::Instance().SendGains(material);
        // A change still open after sending means it was not confirmed, so the whole flush counts
        // as failed and Prepare refuses entry.
        if (MaterialSync::OpenChange(material) > 0) co_return false;
    }
    co_return true;
}

}  // namespace kelvrax::PinballRewards
