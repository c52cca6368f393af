/*
 * Checks gift bags from taking to refund: for real money, for gems, for an advert and for free.
 * Real purchases go through GiftShop, which pays on the server, delivers and pays back; Take asks
 * the controller directly and waits for its rewards. Two things are compared throughout:
 * GiftShop::Goods, what the player has, and Left, how often a bag may still be had. Many cases
 * move the server time or restart an activity between two steps, and GiftShop's destructor sets
 * the time back.
 */
#include "store/GiftBagController.h"

#include <doctest/doctest.h>

#include "UnreliableWay.h"
#include "data/player/MemberCoins.h"
#include "data/player/gifts/GiftBagService.h"
#include "data/player/gifts/GiftBags.h"
#include "data/player/gifts/GiftPlayer.h"
#include "data/tables/store/DataSettingGiftBagLoader.h"
#include "engine/app/App.h"
#include "store/DeliverGoodsUtility.h"
#include "store/GiftShop.h"

using namespace kelvrax;

namespace {

using Rewards = std::vector<RewardsDto>;

// Takes a bag and waits until the controller has answered; an empty list means that nothing was
// given. The coroutine gets bag, way and target as parameters, which its own frame keeps while it
// waits.
Rewards Take(int activity, int bag, GiftBagController::How how = {}) {
    std::optional<Rewards> taken;
    const auto take = [](GiftBagVo of, GiftBagController::How by, std::optional<Rewards>* to) -> engine::Task<> {
        *to = co_await GiftBagController::Take(of, by);
    };
    take(*GiftBagController::GetActivity(activity, true)->Find(bag), std::move(how), &taken).Start();
    REQUIRE(HttpPeer::WaitFor([&] { return taken.has_value(); }));
    return *taken;
}
int Left(int activity, int bag) {
    return GiftBagController::GetActivity(activity)->Find(bag)->Left();
}
// Goes from the store's product to its row and from there to the bag that it pays for.
int LeftOf(const std::string& product) {
    const auto* bag = GiftBags::OfStore(GetData<DataStore>().GetDataByProductId(product)->Id);
    return Left(bag->ActivityId, bag->Id);
}

}  // namespace

TEST_CASE("gifts for real money come once, wherever the game ends meanwhile, and a refund takes back what came") {
    const struct {
        const char *what, *product, *chosen;
    } goods[] = {{"runes by chance", "50102", ""},
                 {"keys and coins", "51502", ""},
                 {"a rune and a material of one's choice", "53604", "26011&1&Inscription#5013&1&Material"},
                 {"the same without a choice", "53604", ""},
                 {"a slime and its gifts", "50601", ""},
                 {"the slime alone", "50601", "slime"},
                 {"an unreadable choice", "53604", "a rune, please"},
                 {"bags that the server counts", "55401", ""}};
    for (const auto& each : goods) {
        CAPTURE(std::string(each.what));
        GiftShop shop;
        GiftShop::Pay("0", each.product, each.chosen);  // makes the collections
        // Read after the payment, which brings nothing by itself; goods arrive with Deliver. The
        // order "0" can't get in the way of CheckDeliveredOnce, which uses "1".
        const auto before = GiftShop::Goods();
        GiftShop::Deliver();
        GiftShop::PayBack("0");
        CHECK(GiftShop::Goods() == before);
        shop.CheckDeliveredOnce(each.product, each.chosen, [&] { return LeftOf(each.product); });
    }
}

TEST_CASE("what was opened of a pack that was bought as a whole goes back with it") {
    constexpr int Newcomer = 9;
    const GiftShop shop;
    const auto before = GiftShop::Goods();
    GiftShop::Pay("1", "291");
    GiftShop::Deliver();
    // Both or none: the first day's bag could be opened, but as 902 can't, the call throws and the
    // goods stay unchanged.
    CHECK_THROWS(GiftBagController::GrantBoughtReward({901, 902}));  // the second day hasn't come
    CHECK(GiftShop::Goods() == before);
    CHECK(Take(Newcomer, 902).empty());
    CHECK(Take(Newcomer, 901).size() == 2);
    CHECK(Left(Newcomer, 901) == 0);
    CHECK(MaterialDataManager::GetMaterialCount(4002) == 3);
    GiftShop::PayBack("1");
    CHECK(GiftShop::Goods() == before);
    CHECK_FALSE(GiftBagController::GetActivity(Newcomer)->CanClaim);

    // Both orders are paid in the same sequence, the smaller name first, but in the first round
    // the earlier one is refunded first and in the second the later one.
    for (const auto& [first, second] : {std::pair("a1", "a2"), {"b2", "b1"}}) {  // one of two payments goes back
        CAPTURE(first);
        for (const std::string& order : {std::min<std::string>(first, second), std::max<std::string>(first, second)}) {
            GiftShop::Pay(order, "291");
            GiftShop::Deliver();
        }
        Take(Newcomer, 901);
        HttpPeer::Settle();
        const auto opened = GiftShop::Goods();
        GiftShop::PayBack(first);
        // The other payment still covers the pack, so what was opened stays, and so does the right
        // to claim. The second refund takes both.
        CHECK(GiftShop::Goods() == opened);
        CHECK(GiftBagController::GetActivity(Newcomer)->CanClaim);
        CHECK(Left(Newcomer, 901) == 0);
        GiftShop::PayBack(second);
        CHECK(GiftShop::Goods() == before);
    }
}

TEST_CASE("a refund of what was bought in an earlier run or day takes nothing of this one's") {
    struct Again {
        int activity, bag;
        const char* product;
        void (*next)();
    };
    const auto nextDay = [] {
        ServerTimeComponent::SetServerTime(ServerTimeComponent::GetServerTime() + std::chrono::days(1));
    };
    // A new run of activity 39, the one in the first row below; moving the time alone is what the
    // second row tests.
    const auto nextRun = [] {
        ServerTimeComponent::SetServerTime(ServerTimeComponent::GetServerTime() + std::chrono::days(4));
        GiftBagDataManager::Restart(*GetData<DataSettingGiftBagLoader>().GetActivityById(39), "");
    };
    for (const auto& [activity, bag, product, next] : {Again{39, 3902, "210", nextRun}, {2, 204, "50204", nextDay}}) {
        CAPTURE(bag);
        const GiftShop shop;
        GiftBagDataManager::StartActivity(activity, GiftBagDataManager::Now(), false);
        GiftShop::Pay("1", product);
        GiftShop::Deliver();
        const int left = Left(activity, bag);
        next();
        GiftShop::Pay("2", product);
        GiftShop::Deliver();
        // One purchase in each period leaves the same number. The refund of "1" belongs to the
        // earlier period and changes nothing now; that of "2" gives one back.
        CHECK(Left(activity, bag) == left);
        GiftShop::PayBack("1");
        CHECK(Left(activity, bag) == left);
        GiftShop::PayBack("2");
        CHECK(Left(activity, bag) == left + 1);
    }
}

TEST_CASE("gems pay for a bag as often as it may be had, and only with what it brings") {
    constexpr int Weekly = 16;
    const GiftShop shop;
    CHECK(Take(Weekly, 1602).empty());  // 102 gems each
    MaterialDataManager::AddMaterialCount(EnumMaterial::gem, 1000, {});
    // Four would cost 408 of the 1000 gems, so it isn't the price that stops them: the bag may be
    // had three times.
    CHECK(Take(Weekly, 1602, {.count = 4}).empty());
    // Two at half price cost 2 × 51 = 102, which leaves 898 gems, and one of the three bags
    // remains. Each brings 2, together 4.
    CHECK(Take(Weekly, 1602, {.count = 2, .discount = 0.5}).front().GetCount() == 4);
    CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::gem) == 898);
    CHECK(Left(Weekly, 1602) == 1);

    const GiftBagVo odd{.BagType = 3, .Price = 85};
    // 85 × 3 × 0.5 = 127.5 is rounded once at the end. Rounding the single price first, to 42 or
    // 43, would give 126 or 129.
    CHECK(GiftBagController::CostOf(odd, {.count = 3, .discount = 0.5}) == 128);  // halves go to the even number
}

TEST_CASE("only the next bag of a chain can be taken, and a free one is there each day") {
    constexpr int Relay = 39, Daily = 2;
    const GiftShop shop;
    GiftBagDataManager::StartActivity(Relay, GiftBagDataManager::Now(), false);
    CHECK(Take(Relay, 3904).empty());
    CHECK(Left(Relay, 3904) == 1);

    // A copy of bag 201 that is made free, so the case doesn't depend on how the table sells it.
    const GiftBagVo free = [] {
        GiftBagVo bag = *GiftBagController::GetActivity(Daily, true)->Find(201);
        bag.BagType = static_cast<int>(GiftBagType::Free);
        return bag;
    }();
    for (int day = 0; day < 5; ++day) {
        // The day moves on before each taking, so every round has a bag of its own: 20 gems after
        // the first, 100 after the fifth.
        ServerTimeComponent::SetServerTime(ServerTimeComponent::GetServerTime() + std::chrono::days(1));
        GiftShop::Run([](GiftBagVo bag) -> engine::Task<> { co_await GiftBagController::Take(bag); }(free));
        CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::gem) == 20 * (day + 1));
    }
}

TEST_CASE("a chain's next bag comes to who began its advert in time, though the chain has begun anew meanwhile") {
    constexpr int CustomRunes = 21;
    const GiftShop shop;
    GiftBagController::GetActivity(CustomRunes, true);
    // With the first three recorded as taken, 2104 is the next one.
    for (const int taken : {2101, 2102, 2103}) GiftBagDataManager::RecordPurchase(CustomRunes, taken, "", 1);
    const auto before = GiftShop::Goods();
    // Run comes back although the advert is still playing, because no request is under way while
    // the film runs.
    GiftShop::Run([](GiftBagVo bag) -> engine::Task<> {
        co_await GiftBagController::Take(bag);
    }(*GiftBagController::GetActivity(CustomRunes)->Next()));
    REQUIRE(HasUIForm(EnumUIForm::Advert));
    GiftBagDataManager::Restart(*GetData<DataSettingGiftBagLoader>().GetActivityById(CustomRunes), "");
    // 16 seconds, enough for the film to end after the chain has begun anew.
    for (int i = 0; i < 160; ++i) engine::App::Frame(0.1f);
    CHECK_FALSE(HasUIForm(EnumUIForm::Advert));
    CHECK(GiftShop::Goods() != before);
    // The bag that was begun is the one that counts, even though the new chain would start at its
    // first.
    CHECK(Left(CustomRunes, 2104) == 0);
}

TEST_CASE("a bag that is paid on one day and comes on the next is still to be had on that one") {
    constexpr int Fireworks = 54, Daily = 5401;
    for (const bool asksAgain : {false, true}) {  // or the home finds the order
        CAPTURE(asksAgain);
        const GiftShop shop;
        UnreliableWay way(Requests::BaseUrl());
        Requests::SetBaseUrl(way.Url());
        GiftPlayer::SetTime("2026-05-08 23:59:00");
        GiftPlayer::Begin(Fireworks, "1");
        // The bag may be had once, so Left() == 1 at the end means that nothing of the new day has
        // been used.
        PurchaseLimits::ApplyRemoteLimitList({{"GiftActivity", std::to_string(Daily), 1}});
        Take(Fireworks, Daily);
        REQUIRE(HasUIForm(EnumUIForm::TestStore));
        way.mood = UnreliableWay::LosesAnswers;
        GetUIForm(EnumUIForm::TestStore)->Find<engine::Button>("btnConfirm")->Click();
        // The answer has to be lost before the way lets answers pass again. The server then has
        // the paid order, and the game doesn't know of it.
        HttpPeer::Settle();
        way.mood = UnreliableWay::Passes;
        REQUIRE_FALSE(OrderDataManager::GetLast());

        // From 23:59 to 00:01, so the order is found on the day after it was paid.
        GiftPlayer::Pass(std::chrono::minutes(2));
        if (asksAgain)
            Take(Fireworks, Daily);
        else
            GiftShop::Deliver();
        HttpPeer::Settle();
        REQUIRE(OrderDataManager::GetLast());
        CHECK(Left(Fireworks, Daily) == 1);
        const auto today = LimitedItem::Today(GiftBagEnum::GiftActivity, Daily);
        const auto counted = TestServer::Ask(GiftBagApi::GetPurchaseCountList, {false, {today}});
        // The server too must not count the purchase for today; it belongs to the day of the
        // payment.
        CHECK(counted->giftBagMemberDtoList.at(0).count == 0);
    }
}
