/*
 * Checks the records kept of purchases: goods, orders, and the extra that the first purchase of an
 * item brings in each cycle. Purchases are stored with the server time, and the reset times split
 * them into cycles, so a purchase made before the current reset no longer uses up the extra. The
 * last two cases get the reset times from a test server, at a direct request and when the day
 * changes during play.
 */
#include <doctest/doctest.h>

#include "Launched.h"
#include "Player.h"
#include "TestServer.h"
#include "data/player/store/Goods.h"
#include "data/player/store/OrderDataManager.h"
#include "data/player/store/ShopPurchases.h"
#include "data/tables/GameTables.h"
#include "data/tables/store/DataStore.h"
#include "framework/CrossDayComponent.h"
#include "framework/ServerTimeComponent.h"

using namespace kelvrax;
using namespace kelvrax::MemberDataManager;

namespace {

void SetNow(std::int64_t seconds) {
    ServerTimeComponent::SetServerTime(DateTimeUtility::FromUnixTimeSeconds(seconds));
}

// The clock must be set first, because the record takes its time from there.
void BuyDiamonds(std::int64_t time, const char* storeId, const char* orderId, bool extraFlag) {
    SetNow(time);
    SetOrderDiamondRecord(storeId, orderId, extraFlag);
}

}  // namespace

TEST_CASE("goods that sell the same item share one record") {
    Player file;
    StoreData row = *GetData<DataStore>().GetData(EnumStore::RemoveAds);
    GoodsDto opened = GetGoodsDto(row);
    opened.OpenCount = 7;
    Goods::Change(row.ItemId(), [&](GoodsDto& goods) { goods = opened; });
    // The row now has another id but still sells the same item. It must find the record made
    // before, whose IndexId remains that of the first row.
    const int first = row.Id++;
    CHECK(GetGoodsDto(row).OpenCount == 7);
    file.Reopen();
    CHECK(GetGoodsDto(row).IndexId == first);
    CHECK(DBComponent::FindAll<GoodsDto>().size() == 1);
}

TEST_CASE("an order is found again, also after it was refunded") {
    PlayerFile file;
    CHECK(OrderDataManager::GetLast() == nullptr);
    for (const char* id : {"one", "two"}) {
        OrderRecord order;
        order.TransactionID = id;
        order.ProductId = "pack";
        order.RechargeTime = 1'700'000'000;
        OrderDataManager::AddOrderRecord(order);
    }
    OrderDataManager::CancelOrderRecord(*OrderDataManager::GetOrderRecord("one"));
    file.Reopen();
    CHECK(OrderDataManager::GetOrderRecord("one")->Status == OrderRecord::Cancelled);
    CHECK(OrderDataManager::GetLast()->TransactionID == "two");
    // Exactly 86,400 seconds after the order. That still counts and one second more doesn't, so
    // "today" means the last 24 hours and not the calendar day.
    SetNow(1'700'086'400);
    CHECK(OrderDataManager::FindHasTodayOrder());
    SetNow(1'700'086'401);
    CHECK_FALSE(OrderDataManager::FindHasTodayOrder());
}

TEST_CASE("the first purchase of an item brings more, once in each cycle") {
    const PlayerFile file;
    CHECK(HasExtraDiamonds("8"));
    BuyDiamonds(1000, "8", "order1", true);
    BuyDiamonds(1001, "8", "order2", false);
    BuyDiamonds(1500, "9", "", false);  // of an old version
    CHECK_FALSE(HasExtraDiamonds("8"));
    CHECK(HasExtraDiamonds("10"));

    // The arguments are milliseconds, cut down to the seconds 2000 and 1001. The extra was used at
    // 1000, before the current cycle, so it is open again.
    SetResetTimes(2'000'999, 1'001'000);
    CHECK(HasExtraDiamonds("8"));
    // Order2 lies in this range but was made without the extra, so "8" is missing. The purchase of
    // "9" has no order id and counts even without the flag.
    CHECK(GetOrderDiamondRecordInCycle(1001, 2000) == StoreIds{"9"});
    // Both ends belong to the range, as the purchases at 1000 and 1500 show. An empty start, as
    // below, leaves it open to the past.
    CHECK(GetOrderDiamondRecordInCycle(1000, 1500) == StoreIds{"8", "9"});
    CHECK(GetOrderDiamondRecordInCycle({}, 1000) == StoreIds{"8"});
    // A purchase at the very second of the reset belongs to the new cycle.
    BuyDiamonds(2000, "8", "order3", true);
    CHECK_FALSE(HasExtraDiamonds("8"));

    SetOrderPurchaseCrystalRecord("8", "order4", false);  // a purchase without the extra leaves it open
    CHECK(HasExtraCrystals("8"));
    SetOrderPurchaseCrystalRecord("8", "order5", true);
    CHECK_FALSE(HasExtraCrystals("8"));
}

TEST_CASE("the times of the cycles are the server's, so they don't make the player's file newer") {
    PlayerFile file;
    CHECK(PlayerFile::VersionsRaisedBy([] {
              SetResetTimes(1'000'000, {});
              SetResetTimes(2'000'000, 1'000'000);
          }) == 0);
    const auto stored = DBComponent::FindAll<ResetGemDto>();
    // The second call replaces the first record instead of adding one, and the times are kept as
    // text in seconds.
    REQUIRE(stored.size() == 1);
    CHECK(stored[0].CurrentResetTime == "2000");
    CHECK(stored[0].LastResetTime == "1000");
}

TEST_CASE("the server tells when the first purchases begin anew") {
    const PlayerFile file;
    TestServer server;
    TestServer::SignIn("ann");
    // Puts the purchase 100 days back, before the reset that the server will name.
    ServerTimeComponent::SetServerTime(server->Now() - std::chrono::days(100));
    SetOrderDiamondRecord("8", "order1", true);
    engine::Routines routines;
    routines.Start(GetResetGem());
    CHECK(HttpPeer::WaitFor([] { return !Collection<ResetGemDto>::All().empty(); }));
    CHECK(HasExtraDiamonds("8"));
}

TEST_CASE("the first purchases also begin anew for who stays in the game") {
    const Player player;
    TestServer server;
    TestServer::SignIn("ann");
    const auto go = [&](const char* time) {
        server->SetTime(DateTimeUtility::Parse(time));
        ServerTimeComponent::SetServerTime(DateTimeUtility::Parse(time));
    };
    go("2026-12-27 12:00:00");
    RunStartSteps();
    SetOrderDiamondRecord("8", "order1", true);
    CHECK_FALSE(HasExtraDiamonds("8"));
    go("2026-12-28 00:00:06");
    CrossDayComponent::Instance().Update();
    // The change of day only sends the request; the extra opens once the answer has come, so this
    // waits for it.
    CHECK(Launched::Comes([] { return HasExtraDiamonds("8"); }));
}
