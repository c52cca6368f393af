#include <doctest/doctest.h>

#include "data/player/gifts/GiftPlayer.h"
#include "data/player/ladders/BoughtPass.h"
#include "data/player/materials/MaterialDataManager.h"
#include "store/DeliverGoodsUtility.h"

using namespace kelvrax;
using std::chrono::days;

TEST_CASE("Whoever pays for both weeks of login rewards gets all days, also when the first payment arrives last") {
    constexpr int First = 22, Second = 24, Key = 4000;
    const GiftPlayer player;
    GiftPlayer::Reach(6, 1);
    GiftBagService::SetActivityStarted(First);
    GiftPlayer::Pass(days(8));
    GiftBagService::SetActivityStarted(Second);
    for (const char* paid : {"295", "294"}) CHECK(DeliverGoodsUtility::DeliverGoods(paid, paid));
    const auto left = [] {
        const int before = MaterialDataManager::GetMaterialCount(Key);
        engine::Routines running;
        running.Start([]() -> engine::Task<> { co_await BoughtPass::GiveUnclaimed(); }());
        CHECK(running.Empty());
        return MaterialDataManager::GetMaterialCount(Key) - before;
    };
    SUBCASE("who is away for both") {
        GiftPlayer::Pass(days(20));
        CHECK(left() == 4 + 2);
    }
    SUBCASE("who comes back during the second") {
        GiftPlayer::Pass(days(8));
        CHECK(left() == 4);
        BoughtPass::Note();
        GiftPlayer::Pass(days(20));
        CHECK(left() == 2);
    }
    CHECK(left() == 0);
}
