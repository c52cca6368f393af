/*
 * Follows cycles of seven login days through new offers, passes and clocks that jump. Offer puts
 * what the server would send into the configuration, CheckSevenDayEventActive takes it up, and the
 * gems gained show which cycle and which days were paid out. Claimed takes what is due on the
 * page, while Left takes what a bought pass still owes once its week is over.
 */
#include "events/login/SevenDayEventController.h"

#include <doctest/doctest.h>

#include "Launched.h"
#include "data/player/GameInfo.h"
#include "data/player/gifts/GiftPlayer.h"
#include "data/player/ladders/BoughtPass.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/offers/SevenDayEvent.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "engine/app/Registry.h"
#include "events/login/LoginWeek.h"
#include "net/RemoteConfiguration.h"
#include "store/DeliverGoodsUtility.h"

using namespace kelvrax;
using std::chrono::days;

namespace {

constexpr int Gem = 1001;

// A free gift is worth the cycle's number and a paid one 1000, so a sum tells cycle and days: 3002
// is two free gifts of cycle 1 and three paid ones.
void Offer(int cycle, const char* from, const char* to) {
    SettingSevenDayRewardDto offered{.id = cycle, .startTimeStr = from, .endTimeStr = to};
    for (int day = 1; day <= 7; ++day)
        offered.reward.push_back({day, day, "1001&" + std::to_string(cycle), "1001&1000"});
    auto& config = RemoteConfiguration::Instance().composite.emplace();
    config.sevenDay = SevenDayEventResponeDto{.hasReward = true, .settingSevenDayRewardDto = offered};
}

// A start of the game while the server offers these.
void StartWith(int cycle, const char* from, const char* to) {
    // Added at each start, because the unlock is gone once a new cycle has taken over.
    MemberDataManager::AddMemberUnlockModelRecord("13");
    Offer(cycle, from, to);
    SevenDayEventController::CheckSevenDayEventActive();
}

int Gained(engine::Task<> taking) {
    const int before = MaterialDataManager::GetMaterialCount(Gem);
    engine::Routines running;
    running.Start(std::move(taking));
    return MaterialDataManager::GetMaterialCount(Gem) - before;
}
int Claimed() {
    return Gained([]() -> engine::Task<> {
        const Ladder rewards = engine::Registry<LoginWeek>::Find("SevenDayEvent")->rewards();
        co_await rewards.ClaimAll();
    }());
}
int Left() {
    return Gained([]() -> engine::Task<> { co_await BoughtPass::GiveUnclaimed(); }());
}

}  // namespace

TEST_CASE(
    "A player's seven days go on when the server offers others; those come after them, with a pass of their own") {
    const GiftPlayer player;
    GiftPlayer::Reach(3, 10);
    MemberDataManager::AddMemberUnlockModelRecord("13");
    Offer(1, "2026-05-04", "2026-06-01");
    SevenDayEventController::CheckSevenDayEventActive();
    CHECK(Claimed() == 1);
    CHECK(Claimed() == 0);
    GiftPlayer::Pass(days(2));
    Offer(5, "2026-05-10", "2026-06-07");
    SevenDayEventController::CheckSevenDayEventActive();
    CHECK(DeliverGoodsUtility::IsOnSale("129"));
    MemberDataManager::SetSevenDayEventOrder();
    // It is day 3. The free gift of day 1 was taken before, so two are left, while the pass pays
    // for three days. Cycle 5, though offered, hasn't replaced cycle 1.
    CHECK(Claimed() == 2 * 1 + 3 * 1000);

    CHECK(Left() == 0);
    GiftPlayer::Pass(days(5));  // the pass was paid for all seven
    CHECK(Claimed() == 0);
    // The paid gifts of days 4 to 7 come after the end; the free ones of those days are lost.
    CHECK(Left() == 4 * 1000);
    CHECK(Left() == 0);
    SevenDayEventController::CheckSevenDayEventActive();
    CHECK(Claimed() == 5);
    CHECK_FALSE(GameInfo::Get().SevenDayEventBuyType);
    CHECK_FALSE(MemberDataManager::IsUnlocked("SevenDayEvent"));  // so it is presented anew
    MemberDataManager::AddMemberUnlockModelRecord("13");
    GiftPlayer::Pass(days(7));
    SevenDayEventController::CheckSevenDayEventActive();  // each cycle once
    // Cycle 5 is still offered but was played already, so it doesn't begin again.
    CHECK(Claimed() == 0);

    CHECK_FALSE(DeliverGoodsUtility::IsOnSale("129"));
    // No cycle is on, so the late pass goes to the next one: day 1 of cycle 9 brings 9 + 1000.
    REQUIRE(DeliverGoodsUtility::DeliverGoods("129", "late"));  // its payment took until now
    Offer(9, "2026-05-18", "2026-06-15");
    SevenDayEventController::CheckSevenDayEventActive();
    CHECK(Claimed() == 9 + 1000);
}

TEST_CASE("Seven days that a clock ahead has replaced by others go on once it is right, with their pass") {
    const GiftPlayer player;
    GiftPlayer::Reach(3, 10);
    StartWith(1, "2026-05-04", "2026-06-01");
    MemberDataManager::SetSevenDayEventOrder();
    CHECK(Claimed() == 1 + 1000);
    GiftPlayer::Pass(days(30));
    StartWith(5, "2026-06-01", "2026-06-29");
    CHECK(Claimed() == 5);
    // 30 days on and 29 back make the second day of cycle 1, whose pass still counts.
    GiftPlayer::Pass(days(-29));
    RunStartSteps();  // which clear up
    StartWith(1, "2026-05-04", "2026-06-01");
    CHECK(Claimed() == 1 + 1000);  // the second day
    GiftPlayer::Pass(days(6));
    StartWith(1, "2026-05-04", "2026-06-01");
    CHECK(Claimed() == 0);
    // Two of the seven days were claimed, so the pass still owes five.
    CHECK(Left() == 5 * 1000);
}

TEST_CASE("Seven days that only a clock ahead has begun begin with their cycle, and their pass is for no others") {
    const GiftPlayer player;
    GiftPlayer::Reach(3, 10);
    const auto isOffered = [](const char* now, int cycle, const char* from, const char* to) {
        GiftPlayer::SetTime(now);
        StartWith(cycle, from, to);
    };
    isOffered("2026-05-08 10:00:00", 1, "2026-05-04", "2026-06-01");
    isOffered("2026-06-07 10:00:00", 5, "2026-06-01", "2026-06-29");
    isOffered("2026-07-21 10:00:00", 9, "2026-06-29", "2026-07-27");
    REQUIRE(DeliverGoodsUtility::DeliverGoods("129", "ahead"));
    CHECK(Claimed() == 9 + 1000);
    isOffered("2026-06-08 10:00:00", 5, "2026-06-01", "2026-06-29");
    // Cycle 5 began on June 7 and a day has passed, so two free gifts are due. The pass that was
    // bought during cycle 9 adds nothing here.
    CHECK(Claimed() == 2 * 5);
    isOffered("2026-06-30 10:00:00", 9, "2026-06-29", "2026-07-27");
    // Cycle 9 is at day 1 again, whose gifts were taken while the clock was ahead. The next day
    // brings those of day 2, with the pass.
    CHECK(Claimed() == 0);
    GiftPlayer::Pass(days(1));
    CHECK(Claimed() == 9 + 1000);
}

TEST_CASE(
    "What a bought pass has brought when a clock ahead saw its end comes once, also if that has paid for others") {
    const GiftPlayer player;
    GiftPlayer::Reach(3, 10);
    StartWith(1, "2026-05-04", "2026-06-01");
    REQUIRE(DeliverGoodsUtility::DeliverGoods("129", "now"));
    GiftPlayer::Pass(days(30));
    CHECK(Left() == 7 * 1000);
    StartWith(5, "2026-06-01", "2026-06-29");
    REQUIRE(DeliverGoodsUtility::DeliverGoods("129", "ahead"));
    GiftPlayer::Pass(days(-30));
    StartWith(1, "2026-05-04", "2026-06-01");
    // Only the free gift of day 1: the seven paid ones came while the clock was ahead, and the
    // second payment was for cycle 5.
    CHECK(Claimed() == 1);
}

TEST_CASE("A pass that a letter brings while no seven days go on is that of the next ones") {
    const GiftPlayer player;
    GiftPlayer::Reach(3, 10);
    const StoreData pass = *DeliverGoodsUtility::FindGoods("129");
    // The third cycle gets no letter and must not inherit the pass of the second. The seven days
    // at the end of a round finish its cycle, so that the next can begin.
    for (const auto& [cycle, isGiven] : {std::pair(1, true), {5, true}, {9, false}}) {
        CAPTURE(cycle);
        if (isGiven) DeliverGoodsUtility::Give({.row = pass, .orderId = "letter", .gift = AppMetricaDataDto()});
        MemberDataManager::AddMemberUnlockModelRecord("13");
        Offer(cycle, "2026-05-04", "2026-06-01");
        SevenDayEventController::CheckSevenDayEventActive();
        CHECK(GameInfo::Get().SevenDayEventId == cycle);
        CHECK(GameInfo::Get().SevenDayEventBuyType == isGiven);
        GiftPlayer::Pass(days(7));
    }
}
