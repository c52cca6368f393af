/*
 * Trades in the arena's exchange shop and buys its pass against a test server whose clock is set
 * to chosen dates. SeasonAt moves the clocks and asks the server which season runs, and RunAt
 * makes the shop's run out of the answer. The cases load such a run, fetch offers from it and
 * exchange them, so what was taken in one season can be compared with what the next one offers.
 * Lost answers, a full disk and a season that ends in the middle of a purchase are brought about
 * on purpose.
 */
#include <doctest/doctest.h>

#include "FaultyDisk.h"
#include "UnreliableWay.h"
#include "data/EnumMaterial.h"
#include "data/player/rewards/Trade.h"
#include "modes/arena/ArenaSeason.h"
#include "store/EventExchangeShop.h"
#include "store/GiftShop.h"
#include "store/MyIAPManager.h"

using namespace kelvrax;

namespace {

// The run is taken by value, since a coroutine's frame keeps its own copy while it is suspended.
// The pointer isn't kept alive that way: what it points to must outlive the task.
engine::Task<> Load(EventExchangeShop::Run run, bool* opens = nullptr) {
    const bool known = co_await EventExchangeShop::Load(run);
    if (opens) *opens = known;
}
// The result is written only when the answer is there, so the caller's flag must live until the
// task is done. An exchange that gives nothing leaves it false.
engine::Task<> Exchange(ExchangeOffer offer, int count, bool* done) {
    const auto given = co_await offer.Exchange(count);
    *done = given.has_value();
}
ArenaSchedule SeasonAt(GiftShop& shop, const char* time) {
    // The server and the game have clocks of their own. Were only one of them moved, the season
    // that the server names wouldn't fit the time that the game goes by.
    shop->SetTime(DateTimeUtility::Parse(time));
    ServerTimeComponent::SetServerTime(DateTimeUtility::Parse(time));
    const auto season = TestServer::Ask(PvpGameApi::GetCurrentSeasonInfo);
    // The outer value is the answer and the inner one the season in it. Both are needed before the
    // double dereference below.
    REQUIRE((season && *season));
    return **season;
}
EventExchangeShop::Run RunAt(GiftShop& shop, const char* time) {
    const ArenaSchedule now = SeasonAt(shop, time);
    return {"pvp", now.Shop(), now.arenaId, now.battleStartTime, now.settlementEndTime};
}

}  // namespace

TEST_CASE("The arena's shop gives each thing so often in a season, and the next season begins anew") {
    GiftShop shop;
    const auto goTo = [&](const char* time) {
        const EventExchangeShop::Run run = RunAt(shop, time);
        GiftShop::Run(Load(run));
        return run;
    };
    // The offer is fetched anew at each call, so its Most tells what is left after the exchanges
    // so far.
    const auto rarest = [](const EventExchangeShop::Run& run) {
        return EventExchangeShop::Offers(run, EnumUIForm::PVPShopExchangeConfirm, {}).front();
    };
    const auto takes = [&](const EventExchangeShop::Run& run, int count) {
        bool done = false;
        GiftShop::Run(Exchange(rarest(run), count, &done));
        return done;
    };
    const auto coins = [] { return MaterialDataManager::GetMaterialCount(EnumMaterial::GloryCoins); };

    const auto season = goTo("2026-05-06 12:00:00");
    const std::int64_t price = rarest(season).Price;
    REQUIRE(rarest(season).Most == 3);
    CHECK_FALSE(takes(season, 1));  // without a coin
    // Coins for ten pieces, so that the refusals further down come from the limit of three and not
    // from an empty purse.
    MaterialDataManager::AddMaterialCount(EnumMaterial::GloryCoins, static_cast<int>(10 * price));
    HttpPeer::Settle();
    CHECK(takes(season, 2));
    CHECK(coins() == 8 * price);
    CHECK(rarest(season).Most == 1);
    // One piece is left and two are asked for: nothing is given at all, and nothing is paid, as
    // the seven prices left after the next single piece show.
    CHECK_FALSE(takes(season, 2));
    CHECK(takes(season, 1));
    CHECK(coins() == 7 * price);
    // A run with another cycleId that begins where this one ends. Loading it must not give the
    // three pieces of the running season back.
    EventExchangeShop::Run later = season;  // a clock that was ahead has shown it
    later.cycleId += 100;
    later.start = season.end;
    GiftShop::Run(Load(later));
    CHECK_FALSE(takes(season, 1));
    CHECK(rarest(season).Most == 0);

    const auto next = goTo("2026-06-20 12:00:00");
    REQUIRE(next.cycleId != season.cycleId);
    CHECK_FALSE(takes(season, 1));  // which was still asked about as it ended
    CHECK(rarest(next).Most == 3);
    // Requests now go through this way, which passes them on to the shop's own address and can
    // drop what comes back.
    UnreliableWay way(shop->Url());
    Requests::SetBaseUrl(way.Url());
    // The game sees a failure here although the exchange may have been carried out. That one piece
    // and the two taken next make up the three of the season, so Most has to end at 0 once the
    // first trade is sent again.
    way.mood = UnreliableWay::LosesAnswers;
    CHECK_FALSE(takes(next, 1));
    way.mood = UnreliableWay::Passes;
    CHECK(takes(next, 2));
    OpenTrades::SendAgain();  // the first answer comes last
    HttpPeer::Settle();
    CHECK(rarest(next).Most == 0);
}

TEST_CASE("The arena's shop opens at the first tap in a new season, also while the disk is full") {
    FaultyDisk disk;
    GiftShop shop;
    const EventExchangeShop::Run season = RunAt(shop, "2026-05-06 12:00:00");
    GiftShop::Run(Load(season));
    MaterialDataManager::AddMaterialCount(EnumMaterial::GloryCoins, 10'000);
    HttpPeer::Settle();
    // A piece is taken in the old season, so the next one doesn't start from untouched counts.
    REQUIRE(GiftShop::Takes(EventExchangeShop::Offers(season, EnumUIForm::PVPShopExchangeConfirm, {}).front(), 1));
    const EventExchangeShop::Run next = RunAt(shop, "2026-06-20 12:00:00");
    // The disk fills up only after the first season was loaded and used. What is tested is the
    // change to the next season alone.
    disk.Set(FaultyDisk::Full);
    bool opens = false;
    GiftShop::Run(Load(next, &opens));
    CHECK(opens);
}

TEST_CASE("Who pays as a season of the arena ends doesn't pay for the next one's pass") {
    GiftShop shop;
    // Begins a purchase one minute before midnight, moves the season and the clocks to the given
    // time while the store's form is open, and only then confirms. An order exists afterwards only
    // if the purchase went through.
    const auto pay = [&](const char* until) {
        ArenaSeason::Instance().SetSeason(SeasonAt(shop, "2026-05-17 23:59:00"));
        MyIAPManager::Purchase(static_cast<int>(EnumStore::PvpPassUltimate));
        HttpPeer::Settle();
        REQUIRE(HasUIForm(EnumUIForm::TestStore));
        ArenaSeason::Instance().SetSeason(SeasonAt(shop, until));
        GetUIForm(EnumUIForm::TestStore)->Find<engine::Button>("btnConfirm")->Click();
        HttpPeer::Settle();
        return OrderDataManager::GetLast() != nullptr;
    };
    // The refused purchase has to come first: the order of a successful one would still be the
    // last order and hide the refusal. Ten seconds after midnight is too late, ten seconds before
    // it is in time.
    CHECK_FALSE(pay("2026-05-18 00:00:10"));
    CHECK(pay("2026-05-17 23:59:50"));
}
