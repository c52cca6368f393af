/*
 * Buys in the shops of the mini-games: goods for coins, bags for money and the free gift of the
 * day. Offers and gifts are looked up anew for most checks, because what is left of them changes
 * with each purchase, day and run. The tests move the clock over midnight, into the hours in which
 * a game closes late and into the next run, and compare counts of materials and purchases. One of
 * them loses an answer on its way, to see that a trade sent again counts once.
 */
#include "minigames/hall/MiniGameShop.h"

#include "UnreliableWay.h"
#include "data/player/analytics/AppMetricaDataManager.h"
#include "data/player/rewards/Trade.h"
#include "heroes/SignedIn.h"
#include "minigames/hall/GamePlayer.h"
#include "minigames/hall/IslandShop.h"

using namespace kelvrax;

namespace {

// The place counts from 0 within the gifts of that type; a place that isn't there throws and ends
// the test.
MiniGameShop::Gift GiftOf(const char* game, const char* type, std::size_t place = 0) {
    return MiniGameShop::Gifts(MiniGame::Get(game), type).at(place);
}
ExchangeOffer OfferOf(const char* game, int material) {
    for (const ExchangeOffer& offer : MiniGameShop::Offers(MiniGame::Get(game), {}))
        if (offer.Goods.Id() == material) return offer;
    // FAIL throws, so the empty offer below is never handed out; it only gives the function a
    // value to return.
    FAIL("nobody offers it");
    return {};
}

}  // namespace

TEST_CASE("Coins of a game buy goods as often as the server says in this run, also while the game closes late") {
    GamePlayer player("2026-05-04 06:00:00");  // golf ended at midnight
    REQUIRE(MiniGameController::CheckInDelayClose(MiniGame::Get("golf")));
    const int keys = 4000;
    GamePlayer::Own(EnumMaterial::GolfCoins, 250);
    // Two is what the run allows, not what the coins pay for: the same 2 comes back in the next
    // run with only 50 coins left.
    CHECK(OfferOf("golf", keys).Most == 2);
    std::map<int, AppMetricaDataDto> flows;
    const auto hear = [&](const MaterialFlowEventArgs& flow) { flows[flow.MaterialId] = flow.Metrica; };
    const auto heard = engine::Events::Subscribe<MaterialFlowEventArgs>(hear);
    CHECK(GamePlayer::Takes(OfferOf("golf", keys), 1));
    engine::Events::Dispatch();
    // Both sides of the trade are reported: the keys with the shop they came from, the coins with
    // what they were spent on.
    CHECK(flows[keys].Source == "golf_exchange_shop");
    CHECK(flows[EnumMaterial::GolfCoins].Type == "golf_coin");
    CHECK(flows[EnumMaterial::GolfCoins].ItemId == AppMetricaDataManager::getPropNameStr(keys));
    CHECK(MaterialDataManager::GetMaterialCount(keys) == 1);
    CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::GolfCoins) == 150);
    // One is left in this run, and two would cost 200 of the 150 coins. The refusal must take
    // nothing, or the next purchase would fail.
    CHECK_FALSE(GamePlayer::Takes(OfferOf("golf", keys), 2));
    CHECK(GamePlayer::Takes(OfferOf("golf", keys), 1));
    CHECK(OfferOf("golf", keys).Most == 0);
    CHECK_FALSE(GamePlayer::Takes(OfferOf("golf", 5013), 1));  // 50 coins are left
    CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::GolfCoins) == 50);

    player.At("2026-05-27 12:00:00");
    CHECK(OfferOf("golf", keys).Most == 2);

    GamePlayer::Own(EnumMaterial::GolfCoins, 100);
    const int potions = 5003;
    CHECK(OfferOf("golf", potions).Most == 5);
    UnreliableWay way(player->Url());
    Requests::SetBaseUrl(way.Url());
    // The server carries out the trade, but the game never hears of it and has to take it for
    // failed.
    way.mood = UnreliableWay::LosesAnswers;
    CHECK_FALSE(GamePlayer::Takes(OfferOf("golf", potions), 1));
    way.mood = UnreliableWay::Passes;
    CHECK(GamePlayer::Takes(OfferOf("golf", potions), 2));
    OpenTrades::SendAgain();  // the first answer comes last
    HttpPeer::Settle();
    // Of five potions the lost trade took one and the second trade two, so two are left. Had the
    // repeated request counted again, it would be one.
    CHECK(OfferOf("golf", potions).Most == 2);
}

TEST_CASE("A slime is bought once, and shards of it come in place of a second one") {
    GamePlayer player("2026-05-05 12:00:00");
    GamePlayer::Own(EnumMaterial::BingoKey, 5000);
    const ExchangeOffer lunax = OfferOf("bingo", EnumMaterial::SlimeLunax);
    CHECK(lunax.Most == 1);
    CHECK(GamePlayer::Takes(lunax, 1));
    CHECK(MemberDataManager::HasSlime(121));
    // In bingo's next run the slime is on offer again, though the player has it; buying it now
    // brings 50 shards.
    player.At("2026-06-02 12:00:00");
    CHECK(GamePlayer::Takes(OfferOf("bingo", EnumMaterial::SlimeLunax), 1));
    CHECK(MaterialDataManager::GetMaterialCount(22121) == 50);
    GamePlayer::Own(EnumMaterial::DragonCoins, 5000);
    CHECK(GamePlayer::Takes(OfferOf("dragon", 11031), 1));  // as the table says, and no other list
    CHECK(MemberDataManager::HasSlime(130));
}

TEST_CASE("Bags for money come once for each order, so many a day or run; a refund takes them back") {
    GamePlayer player;
    const MiniGameShop::Gift bag = GiftOf("golf", MiniGameShop::DailySpecial, 1);
    const auto left = [&] { return bag->MaxPurchNum - MiniGameShop::Bought(bag); };
    // The order's name is made of the gift and a number. A second purchase of the same gift needs
    // another number, or it would be the same order again.
    const auto buy = [](MiniGameShop::Gift gift, int order = 1) {
        return DeliverGoodsUtility::DeliverGoods(std::to_string(gift->StoreId),
                                                 fmt::format("order {}.{}", gift->Id, order));
    };
    const MiniGameShop::Gift large = GiftOf("golf", MiniGameShop::WeeklySpecial);
    CHECK(buy(large));
    HttpPeer::Settle();
    // The count of what is left goes along as a function, so that it can be read again after each
    // delivery. The bag bought next is the first that counts.
    player.CheckDeliveredOnce(std::to_string(bag->StoreId), "", left);
    CHECK(buy(bag));
    CHECK(MiniGameShop::Bought(bag) == 1);
    player.At("2026-05-02 00:00:01");
    // The daily bag starts anew at midnight, while the weekly one keeps its count until the run is
    // over.
    CHECK(MiniGameShop::Bought(bag) == 0);
    CHECK(MiniGameShop::Bought(large) == 1);
    player.At("2026-05-27 12:00:00");
    CHECK(MiniGameShop::Bought(large) == 0);
    CHECK(buy(large, 2));
    CHECK(MiniGameShop::Bought(large) == 1);
    player.At("2026-05-02 12:00:00");  // only the clock was ahead
    // What was bought on May 27 doesn't count in the earlier run.
    CHECK(MiniGameShop::Bought(large) == 0);
}

TEST_CASE("The gifts of the day can be taken once, until the next one begins") {
    GamePlayer player("2026-05-02 23:59:30");
    const MiniGame& golf = MiniGame::Get("golf");
    const MiniGameShop::Gift gift = GiftOf("golf", MiniGameShop::Daily);
    // Returns all tickets the player has and not the gain, so an unchanged number means that
    // nothing was given.
    const auto take = [&] {
        GamePlayer::Run(MiniGameShop::GetDailyGift(gift));
        return MaterialDataManager::GetMaterialCount(golf.ticket);
    };
    CHECK(take() == 4);
    CHECK(take() == 4);
    CHECK_FALSE(MiniGameShop::CanGetDailyGifts(gift));
    player.At("2026-05-03 00:00:00");
    CHECK(take() == 8);
    player.At("2026-05-04 06:00:00");  // it closes late
    // The game can still be visited in these hours, but May 4 is no day of its run and brings no
    // gift.
    CHECK(take() == 8);
}

TEST_CASE("On the last day of a season its shop counts the seconds") {
    GamePlayer player("2026-05-12 12:00:00");
    GamePlayer::Enter("dragon");
    const std::int64_t end = *MiniGame::Get("dragon").Config()->baseInfo.seasonEndTime;
    // This moves the game's clock alone; the server's stays on May 12.
    ServerTimeComponent::SetServerTime(DateTime{std::chrono::milliseconds(end) - std::chrono::hours(5)});
    const EnumUIForm shop = MiniGame::Id("DragonShop");
    OpenUIForm(shop, IsLandShopData{IslandShopTypeEnum::Exchange});
    SignedIn::Frames();
    // Five hours less the moment it takes to draw: any time from 04:59:50 to 04:59:59 will do.
    CHECK(SignedIn::Text(shop, "timerWrapper").starts_with("04:59:5"));
    ServerTimeComponent::SetServerTime(DateTime{std::chrono::milliseconds(end)} + std::chrono::hours(1));
    SignedIn::Frames(30);
    CHECK_FALSE(SignedIn::Part(shop, "timerBg").Active());
    GetUIForm(shop)->Find<Button>("tabExchangeBtn")->Click();
    // Changing the tab fills the page again and must not bring the timer back.
    CHECK_FALSE(SignedIn::Part(shop, "timerBg").Active());
}
