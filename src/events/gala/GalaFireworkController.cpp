/*
 * Draws prizes from a board without putting them back, and keeps the progress in stored values
 * that belong to one run. What remains is the table minus the drawn ids, and the price, the odds
 * and the right to reset all follow from it. Reading treats values of another run as empty, while
 * DoDraw and ResetPool first clear them for good. A draw pays, picks by weight and hands prize and
 * progress to one grant; a reset pays, raises the round and forgets the drawn ids.
 */
#include "events/gala/GalaFireworkController.h"

#include "data/EnumMaterial.h"
#include "data/player/Dots.h"
#include "data/player/FixedRandom.h"
#include "data/player/Value.h"
#include "data/player/events/EventRun.h"
#include "data/player/materials/Wallet.h"
#include "data/player/rewards/Grant.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/tables/events/DataGala.h"
#include "engine/app/Events.h"
#include "framework/ServerTimeComponent.h"
#include "framework/storage/DBComponent.h"

namespace kelvrax {
namespace {

using Controller = GalaFireworkController;
using DrawHistory = std::vector<GalaFireworkDrawRecordDto>;

const Value<std::string> FireworkRun{"galaFirework.54.run"};  // that all of these belong to
const Value<int> Round{"galaFirework.54.round"}, TotalDraws{"galaFirework.54.totalDrawCount"};
const Value<std::int64_t> CoinsSpent{"galaFirework.54.totalCelebrationCoinConsumed"};
const Value<std::vector<int>> DrawnIds{"galaFirework.54.drawnIds"};
const Value<DrawHistory> DrawRecords{"galaFirework.54.drawRecords"};

// Another run begins with a full board.
template <class T>
T OfThisRun(const Value<T>& value) {
    // Reading never writes. When a new run starts, the old numbers stay stored but read as zero or
    // empty until the next draw or reset clears them.
    return FireworkRun.Get() == Runs::Find(Controller::Event).id ? value.Get() : T{};
}
// Has to run before anything builds on the stored values, or a new run would go on counting from
// the old one.
void EnsureProgressValid() {
    const std::string run = Runs::Find(Controller::Event).id;
    if (FireworkRun.Get() == run) return;
    // All in one transaction, with the run's id among them, so that the new id can't end up beside
    // old progress.
    DBComponent::Transaction([&] {
        Round.Set(0);
        TotalDraws.Set(0);
        CoinsSpent.Set(0);
        DrawnIds.Set({});
        DrawRecords.Set({});
        FireworkRun.Set(run);
    });
}

int WeightOf(const std::vector<Controller::Prize>& prizes) {
    int sum = 0;
    for (const auto* prize : prizes) sum += prize->Weight;
    return sum;
}

// The same draw always brings the same, however often the game is started.
Controller::Prize PickWeightedPool(const std::vector<Controller::Prize>& prizes, int draw, int total) {
    // The text names one draw and nothing else. With one reset behind, two prizes gone from this
    // board and seven draws in all, it ends in "r1.d3.t8". The numbers move on only with a
    // finished draw, so a broken one rolls the same again.
    const std::string purpose =
        fmt::format("GalaFirework.{}.{}.r{}.d{}.t{}", Controller::ActId, FireworkRun.Get(), Round.Get(), draw, total);
    // With weights 50, 30 and 20, a random 0.6 gives a roll of 60. Taking off 50 leaves 10, taking
    // off 30 goes below zero, so the second prize wins.
    double roll = FixedRandom::Take(purpose).NextDouble() * WeightOf(prizes);
    for (const auto* prize : prizes)
        if ((roll -= prize->Weight) <= 0) return prize;
    // Catches a rest left by rounding. The list must not be empty, which DoDraw sees to by
    // stopping at a cost of 0.
    return prizes.back();
}

std::vector<LadderStep> MilestoneSteps() {
    std::vector<LadderStep> steps;
    for (const auto* row : GetData<DataSettingGalaFireworkMilestone>().GetAllOrdered())
        steps.push_back({row->Id, row->RequiredCoinCount, {row->Rewards}});
    return steps;
}

const Dot drawDot("gala.firework.draw", Controller::CanDraw);
const Dot milestoneDot("gala.firework.rewards",
                       [] { return Runs::Find(Controller::Event).IsOn() && Controller::Milestones.HasReward(); });

}  // namespace

// The steps are reached by coins spent in this run. A reset leaves that sum alone, so progress
// here runs on over several boards.
const Ladder GalaFireworkController::Milestones{
    .key = "galaFirework.milestone", .run = Event, .steps = MilestoneSteps, .reached = GetTotalCelebrationCoinConsumed};

std::vector<int> GalaFireworkController::GetDrawnPoolIds() {
    return OfThisRun(DrawnIds);
}
std::int64_t GalaFireworkController::GetTotalCelebrationCoinConsumed() {
    return OfThisRun(CoinsSpent);
}
DrawHistory GalaFireworkController::GetDrawRecords() {
    return OfThisRun(DrawRecords);
}

std::vector<GalaFireworkController::Prize> GalaFireworkController::GetRemainingPool() {
    std::vector<Prize> prizes = GetData<DataSettingGalaFireworkPool>().GetAllBySort();
    // The drawn ids are read once, when the lambda is made, and not again for each prize.
    std::erase_if(prizes,
                  [drawn = GetDrawnPoolIds()](Prize prize) { return std::ranges::count(drawn, prize->Id) > 0; });
    return prizes;
}

int GalaFireworkController::GetCurrentDrawCost() {
    if (GetRemainingPool().empty()) return 0;
    // Prices count from 1: with two prizes gone the third price applies. A reset empties the drawn
    // ids, so the price starts over too.
    return GetData<DataSettingGalaFireworkCost>().GetCostForDrawIndex(static_cast<int>(GetDrawnPoolIds().size()) + 1);
}

RewardProbabilityPageVo GalaFireworkController::Odds() {
    std::vector<Prize> prizes = GetRemainingPool();
    if (prizes.empty()) prizes = GetData<DataSettingGalaFireworkPool>().GetAllBySort();  // once it is filled again
    RewardGroupVo group{.GroupProbability = 100};
    for (const Prize prize : prizes) {
        const auto rewards = RewardUtil::Read(prize->Rewards);
        // The share is of what is still on the board. If weights 50 and 30 are left, they show as
        // 62.5 and 37.5 percent.
        const float percent = 100.0f * static_cast<float>(prize->Weight) / static_cast<float>(WeightOf(prizes));
        if (!rewards.empty()) group.Items.push_back({percent, rewards.front()});
    }
    return {{std::move(group)}};
}

bool GalaFireworkController::CanPlayGameplay() {
    return Runs::Find(Event).Now() == EventRun::Open;
}
bool GalaFireworkController::CanDraw() {
    const int cost = GetCurrentDrawCost();
    // An empty board costs 0, which any purse would cover, hence the check for more than that.
    return CanPlayGameplay() && cost > 0 && Wallet::Covers(EnumMaterial::CelebrationCoin, cost);
}
bool GalaFireworkController::CanResetPool() {
    const auto left = GetRemainingPool();
    // None of an empty list is a grand prize, so a board drawn to the last prize can be filled up
    // as well.
    return CanPlayGameplay() && std::ranges::none_of(left, &DRSettingGalaFireworkPool::IsGrandPrize);
}

engine::Task<GalaFireworkDrawResult> GalaFireworkController::DoDraw() {
    EnsureProgressValid();
    const int cost = GetCurrentDrawCost();
    if (!CanPlayGameplay() || cost == 0) co_return GalaFireworkDrawResult{};
    const AppMetricaDataDto from{"use", "home_window", "pack", "draw", "material"};
    Payment paid = co_await Wallet::Pay(EnumMaterial::CelebrationCoin, cost, from);
    // Up to here no progress has been written, so a failed payment leaves the board as it was.
    if (!paid) co_return GalaFireworkDrawResult{.missing = paid.Missing()};

    const int draw = static_cast<int>(GetDrawnPoolIds().size()) + 1, total = TotalDraws.Get() + 1;
    const Prize prize = PickWeightedPool(GetRemainingPool(), draw, total);
    // The grant takes over the payment, and the total in its name sets it apart from the run's
    // other draws.
    Grant grant(std::move(paid), fmt::format("GalaFirework.reward.{}.{}.t{}", ActId, FireworkRun.Get(), total));
    grant.Add(RewardUtil::Read(prize->Rewards));
    // The progress is handed over with the prize, so the two belong to the same commit. The values
    // are copied into the function.
    grant.With([=] {
        DrawnIds.Change([&](std::vector<int>& ids) { ids.push_back(prize->Id); });
        TotalDraws.Set(total);
        CoinsSpent.Set(CoinsSpent.Get() + cost);
        const std::int64_t now = ServerTimeComponent::GetMillisecondTimestamp();
        DrawRecords.Change([&](DrawHistory& records) {
            // What came of the reward isn't known before the commit, so the table's text stands in
            // both places for now.
            records.insert(records.begin(), {total, Round.Get(), prize->Id, prize->Rewards, prize->Rewards, now});
        });
    });
    GalaFireworkDrawResult result{prize, grant.Commit()};
    // The newest record is at the front, so this is the one just added, and it now gets what was
    // really given.
    DrawRecords.Change(
        [&](DrawHistory& records) { records.front().ResolvedRewards = RewardUtil::ToConfigStr(result.rewards); });
    co_return std::move(result);
}

engine::Task<GalaFireworkController::Reset> GalaFireworkController::ResetPool() {
    EnsureProgressValid();
    if (!CanResetPool()) co_return Reset::Failed;
    const AppMetricaDataDto from{"buy", "home_window", "pack", "reset", "material"};
    Payment paid = co_await Wallet::Pay(EnumMaterial::gem, ResetDiamondCost, from);
    // Only a payment that names a missing material means too few gems.
    if (!paid) co_return paid.Missing() ? Reset::NotEnoughGems : Reset::Failed;
    // The higher round keeps the texts for the random draws apart, although the places on the
    // board count from 1 again. The total of draws, the coins spent and the records stay.
    paid.Use([] {
        Round.Set(Round.Get() + 1);
        DrawnIds.Set({});
    });
    // A full board has a price again, so the dot for drawing may have to change.
    engine::Fire(DotsChanged{});
    co_return Reset::Done;
}

}  // namespace kelvrax
