/*
 * Follows personal offers from the server's list to the delivered gift.
 * RefreshIntelligentOfferInfo brings offers in, UnlockOffer starts the time in which they are
 * shown, and orders through GiftShop or the test store use up their gifts. One test asks the
 * server directly for its side of the same rules. The last two deal with special offers that the
 * game starts itself. Times are in milliseconds, and many checks sit exactly on the edge of a
 * period.
 */
#include <doctest/doctest.h>

#include "FaultyDisk.h"
#include "commerce/offers/IntelligentOfferController.h"
#include "data/player/gifts/GiftPlayer.h"
#include "data/player/rewards/Trade.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "engine/record/Json.h"
#include "heroes/SignedIn.h"
#include "server/Calendar.h"
#include "store/DeliverGoodsUtility.h"
#include "store/GiftShop.h"
#include "store/MyIAPManager.h"
#include "ui/home/HomeIconButton.h"
#include "ui/params/HomeParams.h"

using namespace kelvrax;
using Controller = IntelligentOfferController;
using std::chrono::hours;

namespace {

std::int64_t Now() {
    return ServerTimeComponent::GetMillisecondTimestamp();
}

// One gift of an offer that can be seen for a day from now on.
IntelligentOfferInfo OfferOf(int id, TemplateEnum kind = TemplateEnum::LimitedOffer4) {
    // 24 hours of 3,600,000 milliseconds each.
    constexpr std::int64_t Day = 86'400'000;
    // The gift's id is ten times the offer's, so offer 2 has gift 20; orders below rely on this.
    // The items are written as id and count, and the gift can be bought once.
    const OfferGiftInfo gift{
        .giftId = id * 10, .giftName = "Treat", .skuId = "7001", .items = "1001&5", .purchaseLimit = 1};
    return {.offerId = id,
            .uiTemplateInfo = UITemplateInfo{static_cast<int>(kind)},
            .startTime = Now(),
            .endTime = Now() + Day,
            .showDuration = Day,
            .giftPackageDtoList = {gift}};
}

}  // namespace

TEST_CASE("a personal offer waits for its time, is told of once, and stays for a while from then on") {
    const GiftPlayer player;
    IntelligentOfferInfo later = OfferOf(1);
    // Begins in an hour, while the end stays 24 hours from now.
    later.startTime += 3'600'000;
    Controller::RefreshIntelligentOfferInfo({{later}});
    CHECK(Controller::GetLockActiveOffers().empty());
    GiftPlayer::Pass(hours(2));
    // Its time has come, but it waits among the locked offers until UnlockOffer is called.
    REQUIRE(Controller::GetLockActiveOffers().size() == 1);
    CHECK(Controller::GetActiveOffers().empty());
    Controller::UnlockOffer(1, Now());
    CHECK(Controller::GetLockActiveOffers().empty());
    // 25 hours after the start of the test the offer's own end, at 24, has passed. It was unlocked
    // at 2 and is shown for a day, so it lasts until 26, which the next step reaches exactly.
    GiftPlayer::Pass(hours(23));
    CHECK(Controller::GetActiveOffers().size() == 1);  // beyond the time in which it begins
    GiftPlayer::Pass(hours(1));
    CHECK(Controller::GetActiveOffers().empty());
}

TEST_CASE("what the server no longer names is withdrawn for good, and its counts only ever rise") {
    const GiftPlayer player;
    // Looks the offer up at each call, since a refresh may have changed it. Offer 1 must be known.
    const auto count = [] { return Controller::GetOfferById(1)->OfferGiftInfos.front().PurchaseCount; };
    Controller::RefreshIntelligentOfferInfo({{OfferOf(1), OfferOf(2)}});
    IntelligentOfferInfo bought = OfferOf(1);
    bought.giftPackageDtoList.front().purchaseCount = 1;
    bought.unlockTime = Now() - 1000;
    // This list carries a higher count and leaves offer 2 out, which withdraws it.
    Controller::RefreshIntelligentOfferInfo({{bought}});
    CHECK(count() == 1);
    CHECK(Controller::GetOfferById(1)->UnlockTime == bought.unlockTime);
    // The server now names both again, with no purchases. Offer 1 keeps its count of 1, and offer
    // 2 doesn't return.
    Controller::RefreshIntelligentOfferInfo({{OfferOf(1), OfferOf(2)}});
    CHECK(count() == 1);
    CHECK_FALSE(Controller::GetOfferById(2));
}

TEST_CASE("a gift of an offer comes once, wherever the game ends meanwhile, and a refund takes it back") {
    const struct {
        const char* what;
        TemplateEnum kind;
        // A hash sign separates the items of a gift. The choice is a JSON text sent with the
        // order; the last case holds a broken one, and even then the gift has to come exactly
        // once.
        const char *items, *chosen;
    } offers[] = {{"keys", TemplateEnum::LimitedOffer4, "4002&5", ""},
                  {"a rune of one's choice", TemplateEnum::LimitedOffer2, "5014&1#1001&5",
                   R"({"offerId": 1, "giftId": 10, "chosen": "26011&1&Inscription"})"},
                  {"unreadable", TemplateEnum::LimitedOffer2, "5014&1#1001&5", "{"}};
    for (const auto& each : offers) {
        CAPTURE(std::string(each.what));
        GiftShop shop;
        IntelligentOfferInfo offer = OfferOf(1, each.kind);
        offer.giftPackageDtoList.front().items = each.items;
        Controller::RefreshIntelligentOfferInfo({{offer}});
        GiftShop::Pay("0", "7001", each.chosen);  // makes the collections
        GiftShop::Deliver();
        // The refund gives the purchase back, so the check below starts with the gift still for
        // sale.
        GiftShop::PayBack("0");
        shop.CheckDeliveredOnce("7001", each.chosen, [] {
            // What is left to buy serves as the measure: 1 before the purchase and 0 once it is
            // delivered.
            const auto& gift = KnownOffers::Find(1).OfferGiftInfos.front();
            return gift.PurchaseLimit - gift.PurchaseCount;
        });
        // The item that stands for a choice must not stay behind as a material, whether or not the
        // choice could be read.
        CHECK(MaterialDataManager::GetMaterialCount(5014) == 0);
    }
}

TEST_CASE("one purchase ends both of a pair, and a list goes on without what is sold out") {
    const GiftShop shop;
    IntelligentOfferInfo list = OfferOf(2);
    // Offer 2 becomes a list of two gifts: 20 sold as product 7001, and 21 sold as 7002.
    list.giftPackageDtoList.push_back(list.giftPackageDtoList.front());
    list.giftPackageDtoList.back().skuId = "7002";
    list.giftPackageDtoList.back().giftId = 21;
    Controller::RefreshIntelligentOfferInfo({{OfferOf(1, TemplateEnum::LimitedOffer5), list}});
    for (const int id : {1, 2}) {
        Controller::UnlockOffer(id, Now());
        // Doubled braces print as single ones, and the 0 after the last placeholder completes the
        // gift's id: for 2 the text is {"offerId": 2, "giftId": 20}.
        GiftShop::Pay(std::to_string(id), "7001", fmt::format(R"({{"offerId": {}, "giftId": {}0}})", id, id));
        GiftShop::Deliver();
        // Offer 1 is gone after its purchase, while offer 2 stays because gift 21 is still for
        // sale.
        CHECK(static_cast<bool>(Controller::GetOfferById(id)) == (id == 2));
    }
    CHECK(Controller::GetActiveOffers().size() == 1);
    // The order names gift 20, which is sold out, but pays for the product of gift 21. Offer 2 has
    // nothing left afterwards, so the product counts.
    GiftShop::Pay("3", "7002", R"({"offerId": 2, "giftId": 20})");  // which is sold as something else
    GiftShop::Deliver();
    CHECK(Controller::GetActiveOffers().empty());
}

TEST_CASE("who pays for a gift of an offer while packs begin gets it") {
    const GiftShop shop;
    Controller::RefreshIntelligentOfferInfo({{OfferOf(1)}});
    MyIAPManager::SetProduct({.productId = "7001", .title = "Treat", .desc = "Treat", .price = "6"});
    MyIAPManager::Purchase("7001");
    // The packs start after the purchase was begun and before it is confirmed, so the order must
    // still find its way to the offer.
    for (const int pack : {16, 22}) GiftBagDataManager::StartActivity(pack, Now(), false);
    GetUIForm(EnumUIForm::TestStore)->Find<engine::Button>("btnConfirm")->Click();
    // The five gems are the content of the offer's gift.
    CHECK(HttpPeer::WaitFor([] { return MaterialDataManager::GetMaterialCount(EnumMaterial::gem) == 5; }));
}

TEST_CASE("the server lets each player buy a gift so often, until the offer is over for them") {
    using namespace IntelligentOfferApi;
    TestServer server;
    // The offer's time comes from the server's calendar, so the clock is moved to an hour after it
    // begins.
    server->SetTime(server::Calendar::Get().NextMoment("offer+1h", server->Now()));
    const auto setTime = [&](std::int64_t time) { server->SetTime(DateTime{std::chrono::milliseconds(time)}); };
    TestServer::SignIn("ann");
    const IntelligentOfferInfo offer = TestServer::Ask(GetIntelligentOfferList)->offerDtoList.at(0);
    const std::int64_t gift = offer.giftPackageDtoList.at(0).giftId;
    const auto mayBuy = [&] { return TestServer::Ask(CheckPurchaseByPromo, {offer.offerId, gift})->purchaseFlag; };
    CHECK(mayBuy());
    // The same order is reported twice and must count once, as the purchase count of 1 shows
    // further down.
    for (int i = 0; i < 2; ++i) TestServer::Ask(InsertUserGiftPurchase, {"order", offer.offerId, gift, "CNY", 6});
    CHECK_FALSE(mayBuy());
    const auto now = TestServer::Ask(GetIntelligentOfferList)->offerDtoList.at(0);
    CHECK(now.giftPackageDtoList.at(0).purchaseCount == 1);
    CHECK(TestServer::Ask(CheckTransactionId, {"order"})->GiftInfoDto->giftId == gift);

    // Counts are kept for each player: what ann bought takes nothing from bob.
    TestServer::SignIn("bob");
    TestServer::Ask(GetIntelligentOfferList);
    CHECK(mayBuy());
    const std::int64_t lastMinute = offer.endTime - 60'000;
    setTime(lastMinute);
    // Bob's offer begins one minute before its general end, so the duration counts from there and
    // carries it past that end.
    TestServer::Ask(InsertUserOfferLog, {{offer.offerId, "", lastMinute}});
    // A minute before his duration is over he may still buy; at the exact end, further down, he
    // may not, and the list is empty.
    setTime(lastMinute + offer.showDuration - 60'000);
    CHECK(mayBuy());
    CHECK(TestServer::Ask(GetIntelligentOfferList)->offerDtoList.size() == 1);
    setTime(lastMinute + offer.showDuration);
    CHECK_FALSE(mayBuy());
    CHECK(TestServer::Ask(GetIntelligentOfferList)->offerDtoList.empty());
}

TEST_CASE("an offer of the game's own closes after its two hours, also while the disk is full") {
    // Declared before the shop, so the disk outlives it.
    FaultyDisk disk;
    const GiftShop shop;
    GiftPlayer::SetTime("2026-05-08 10:00:00");
    SpecialUnlockHandler::Of("SpecialOffer", 0)->HandleUnlock();
    OpenUIForm(EnumUIForm::LimitedOffer);
    SignedIn::Frames(30);
    REQUIRE(HasUIForm(EnumUIForm::LimitedOffer));
    // The disk fills up after the offer has begun and its form is open, so the ending is what has
    // to manage without saving.
    disk.Set(FaultyDisk::Full);
    GiftPlayer::Pass(hours(2));
    SignedIn::Frames(30);
    CHECK_FALSE(HasUIForm(EnumUIForm::LimitedOffer));
    disk.Set(FaultyDisk::None);
}

TEST_CASE("A special offer that began by a clock ahead keeps no other away") {
    const GiftShop shop;
    MemberDataManager::AddMemberUnlockModelRecord("26");  // the town
    GiftPlayer::SetTime("2026-07-08 10:00:00");
    SpecialUnlockHandler::Of("SpecialOffer", 0)->HandleUnlock();
    // The clock goes back two months, which puts the start of the first offer in the future. The
    // source of special offers must still find one to show.
    GiftPlayer::SetTime("2026-05-08 10:00:00");
    CHECK(engine::Registry<HomeIconSource>::Find("special offers")->fresh().size() == 1);
}
