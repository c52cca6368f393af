/*
 * Lives through two weeks of login rewards and counts what reached the player. Live reads a life
 * as a string of steps and turns them into payments, refunds, claims, homecomings or days that
 * pass; the final counts must not depend on the order of the payments. Claims here take only the
 * paid track, so that free gifts don't blur the sums.
 */
#include <doctest/doctest.h>

#include <sstream>

#include "data/player/events/EventRun.h"
#include "data/player/gifts/GiftPlayer.h"
#include "data/player/ladders/BoughtPass.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/store/OrderDataManager.h"
#include "engine/app/Registry.h"
#include "events/login/LoginWeek.h"
#include "store/DeliverGoodsUtility.h"

using namespace kelvrax;
using std::chrono::days;

namespace {

// The task has to finish within Start; one that still waits for something fails the check.
void Run(engine::Task<> task) {
    engine::Routines running;
    running.Start(std::move(task));
    CHECK(running.Empty());
}
engine::Task<> ClaimPaid() {
    Ladder week = engine::Registry<LoginWeek>::Find("LoginRewards")->rewards();
    // The new owns keeps a copy of the old one, so the purchase is still asked for. The free track
    // counts as not owned, and ClaimAll passes over it.
    week.owns = [owns = week.owns](int track) { return track == LoginWeek::Paid && owns(track); };
    co_await week.ClaimAll();
}
engine::Task<> GiveLeft() {
    co_await BoughtPass::GiveUnclaimed();
}

// Finds the goods by the order's id, which works because Live delivers with the same text as goods
// and as order. The goods are undone before the order's record is cancelled.
void Refund(const std::string& order) {
    const StoreData goods = *DeliverGoodsUtility::FindGoods(order);
    engine::Registry<SoldGoods>::Find(goods.Type)->undo({goods, order});
    OrderDataManager::CancelOrderRecord(*OrderDataManager::GetOrderRecord(order));
}

// "294" or "295", for the first or the second week: that payment arrives. "-294": it is paid back. "+3": days pass
// without a visit. "claim": on the page. "home": what was left is given, the second week begins if it can, and the game
// goes on for a while.
void Live(const std::string& life) {
    std::istringstream steps(life);
    for (std::string step; steps >> step;) {
        if (step == "claim") {
            Run(ClaimPaid());
        } else if (step == "home") {
            Run(GiveLeft());
            GiftBagService::SetActivityStarted(24);
            BoughtPass::Note();
        } else if (step.front() == '+') {
            // stoi reads the sign along with the number, so "+8" is 8.
            GiftPlayer::Pass(days(std::stoi(step)));
        } else if (step.front() == '-') {
            Refund(step.substr(1));
        } else {
            CHECK(DeliverGoodsUtility::DeliverGoods(step, step));
        }
    }
}

struct Gifts {
    std::string life;
    int first = 1, second = 1;  // how often those of each week come
};

}  // namespace

TEST_CASE("Whoever pays for both weeks of login rewards gets all days once, in whatever order the payments arrive") {
    for (const auto& [life, first, second] : {
             Gifts{"+8 home 295 294"},
             {"+8 home 294 295"},
             {"+8 home 294 +3 295"},
             {"+8 home +3 295 +3 294"},
             {"+8 home +8 294 295"},  // after both
             {"+8 home +8 295 294"},
             {"+8 home +8 294 +3 295"},
             {"+8 home 295 +8 294"},
             {"295 294 +8 home"},          // before the second has begun
             {"+8 home 295 294 +8 home"},  // comes back during the second
             {"+8 home 294 295 +8 home claim"},
             {"+8 home 294 295 +8 claim"},  // and is gone before the first week's gifts are given
             {"+8 home 294 +8 295"},
             {"+8 home 295 claim +2 294 claim +3 claim"},  // comes back during the first
             {"+8 home 294 claim 295 +3 claim +5 home claim +1 claim"},
             {"+8 home 294 295 -295", 1, 0},
             {"+8 home 294 295 -294", 0, 1},
             {"+8 home 295 294 -295 +8 home", 1, 0},
         }) {
        CAPTURE(life);
        const GiftPlayer player;
        GiftPlayer::Reach(6, 1);
        GiftBagService::SetActivityStarted(22);
        // Forty more days with two visits lead past both weeks, so that whatever is still owed
        // gets handed out before the count.
        Live(life + " +20 home +20 home");
        const auto count = [](int id) { return MaterialDataManager::GetMaterialCount(id); };
        // Both weeks paid make 400 of 1001, 6 of 4000 and 6 of 4002. With the first paid back,
        // 200, 2 and 0 remain, since 4002 comes from the first week alone.
        CHECK(fmt::format("{} {} {}", count(1001), count(4000), count(4002)) ==
              fmt::format("{} {} {}", 200 * first + 200 * second, 4 * first + 2 * second, 6 * first));
    }
}

TEST_CASE("Two weeks of login rewards that are paid after their end are seen one after the other") {
    const GiftPlayer player;
    GiftPlayer::Reach(6, 1);
    GiftBagService::SetActivityStarted(22);
    // Both payments arrive 16 days in. The weeks still don't run together: gift.22 is on for seven
    // days, and gift.24 after it.
    Live("+8 home +8 294 295");
    for (const char* week : {"gift.22", "gift.24"}) {
        CHECK(engine::Registry<LoginWeek>::Find("LoginRewards")->event() == week);
        CHECK(Runs::Find(week).IsOn());
        GiftPlayer::Pass(days(7));
    }
}

TEST_CASE("What is left of a paid week comes once, though only a clock that was ahead saw the week's end") {
    const GiftPlayer player;
    GiftPlayer::Reach(6, 1);
    GiftBagService::SetActivityStarted(22);
    Live("294 claim +8 home");
    const int gems = MaterialDataManager::GetMaterialCount(1001);
    // Back to the day of the first claim. The week is lived through again, and nothing in it may
    // raise the gems counted after its end.
    GiftPlayer::Pass(days(-8));
    Live("claim +5 claim +3 home");
    CHECK(MaterialDataManager::GetMaterialCount(1001) == gems);
}
