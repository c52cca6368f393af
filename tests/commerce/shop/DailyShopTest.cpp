/*
 * Checks the shop's daily offers and its weekly and monthly free goods, both in the data and on
 * the open page. Most tests set the server's clock, open the form, tap through a dialog and
 * compare balances or offers afterwards. The day's offers come from StoreService, and the rows of
 * the form must agree with them. Moving the clock isn't enough for an open page: the tests also
 * fire NewDayEventArgs and let frames pass before they look again.
 */
#include <doctest/doctest.h>

#include "FaultyDisk.h"
#include "Finger.h"
#include "commerce/shop/DailyShopController.h"
#include "data/player/GameInfo.h"
#include "data/player/MemberInfo.h"
#include "data/player/Worlds.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/store/StoreService.h"
#include "data/tables/store/DataStore.h"
#include "engine/app/List.h"
#include "framework/CrossDayComponent.h"
#include "framework/ServerTimeComponent.h"
#include "framework/storage/StoreNowOrLater.h"
#include "heroes/SignedIn.h"
#include "store/GiftBagController.h"
#include "store/GiftShop.h"
#include "ui/dialogs/ExchangeConfirm.h"

using namespace kelvrax;

namespace {

// Signs a player in late on a fixed evening, so that midnight is two hours off. The clock is
// shared, so the destructor resets it for the tests that follow.
struct MysteryShop : SignedIn {
    MysteryShop() { ServerTimeComponent::SetServerTime(DateTimeUtility::Parse("2026-05-04 22:00:00")); }
    ~MysteryShop() { ServerTimeComponent::Reset(); }

    static int Gems() { return MaterialDataManager::GetMaterialCount(EnumMaterial::gem); }
    // Puts the offers into one text of store id and prop code, in their order, so that two draws
    // can be compared as a whole.
    static std::string Codes() {
        std::string codes;
        for (const DailyShopItemDto& offer : StoreService::GetDailyShopRewardsDtoData())
            codes += std::to_string(offer.StoreId) + "." + offer.PropCode + " ";
        return codes;
    }
    static void Open() {
        OpenUIForm(EnumUIForm::DailyShopNew);
        Frames();
    }
    static bool Shows(std::string_view id) { return Part(EnumUIForm::DailyShopNew, id).Active(); }
    static engine::View& Row(int index) {
        auto& rows = GetUIForm(EnumUIForm::DailyShopNew)->Bind<engine::List<DailyShopItemDto>>("dailyShopItemList");
        return *rows.Views().at(static_cast<std::size_t>(index));
    }
    static void TapIn(engine::View& row, const char* id) { row.Find<engine::Button>(id)->Click(); }
    // The dialog needs frames to open, and its absence ends the test before the tap. The wait
    // afterwards gives the purchase time to finish; callers check its effect themselves.
    static void Confirm(EnumUIForm form) {
        Frames();
        REQUIRE(HasUIForm(form));
        Tap(form, "btnPrice");
        Comes([form] { return !HasUIForm(form); });
    }
};

// Stands in for the real exchange: it counts the call and gives no goods. The counter is held by
// reference and must outlive the task.
Task<std::optional<std::vector<RewardsDto>>> Exchange(int& bought) {
    ++bought;
    co_return std::nullopt;
}

}  // namespace

TEST_CASE("nine offers hold for their day, in every world, and no shards come twice") {
    const MysteryShop shop;
    // Runs once for a new player and once with nine worlds at wave 30, as progress may change what
    // is drawn.
    for (const int wave : {1, 30}) {
        if (wave > 1)
            for (int world = 1; world <= 9; ++world) {
                MemberDataManager::UnLockWorld(world);
                MemberDataManager::SetMaxMave(world, wave);
            }
        std::set<std::string> days;
        for (int day = 0; day < 30; ++day) {
            ServerTimeComponent::SetServerTime(ServerTimeComponent::GetServerTime() + std::chrono::days(1));
            // Gathers the shards of one day over all five draws, so that a repeat in a later
            // refresh is found too.
            std::multiset<int> shards;
            for (int refresh = 0; refresh <= 4; ++refresh) {
                // Refresh 0 reads the offers of the new day; 1 to 4 draw new ones for the same
                // day.
                const auto& offers = refresh == 0 ? StoreService::GetDailyShopRewardsDtoData()
                                                  : StoreService::ResetDailyShopItemList(
                                                        ServerTimeComponent::GetServerDateStr(), refresh, false);
                REQUIRE(offers.size() == 9);
                CHECK(std::ranges::count(offers, "GOLD", &DailyShopItemDto::CurrencyType) == 3);
                for (const DailyShopItemDto& offer : offers) {
                    CHECK(offer.CurrentPrice > 0);
                    CHECK(offer.Resources > 0);
                    const int item = GetData<DataStore>().GetOneDailyShopData(offer.StoreId)->ItemId;
                    if (item >= 22022 && item <= 22025) shards.insert(item);
                }
                const std::string drawn = MysteryShop::Codes();
                days.insert(drawn);
                // Reading again must not draw again.
                CHECK(MysteryShop::Codes() == drawn);
            }
            for (const int shard : shards) CHECK(shards.count(shard) == 1);
        }
        // 30 days with 5 draws each give 150 sets of offers; more than 20 of them must differ.
        CHECK(days.size() > 20);
    }
}

TEST_CASE("a new day's offers are there also while the disk is full, and once there is space those that are sold") {
    FaultyDisk disk;
    const MysteryShop shop;
    // The disk fails only after the player has signed in, so it's the new offers that can't be
    // stored.
    disk.Set(FaultyDisk::Full);
    MysteryShop::Open();
    // Makes sure that a write did fail, or the rest would prove nothing.
    CHECK(disk.Happened());
    CHECK(MysteryShop::Row(8).GetNode().Active());
    disk.Set(FaultyDisk::None);
    // A write that succeeds takes the waiting ones along, the offers among them.
    StoreNowOrLater([] {});  // with it all that waits
    auto& shown = GetUIForm(EnumUIForm::DailyShopNew)->Bind<engine::List<DailyShopItemDto>>("dailyShopItemList");
    std::string codes;
    // Built from the rows in the same form as Codes(), so that what the page shows can be compared
    // with what is stored.
    for (const engine::View* row : shown.Views())
        codes += std::to_string(shown.RecordOf(*row).StoreId) + "." + shown.RecordOf(*row).PropCode + " ";
    CHECK(codes == MysteryShop::Codes());
}

TEST_CASE("an offer is bought once, for the price that was shown") {
    const MysteryShop shop;
    MysteryShop::Open();
    // A copy, so that the prices from before the purchase are still there to compare with.
    const auto offers = StoreService::GetDailyShopRewardsDtoData();
    const int first =
        static_cast<int>(std::ranges::find(offers, "ZS", &DailyShopItemDto::CurrencyType) - offers.begin());
    const int price = static_cast<int>(offers[static_cast<std::size_t>(first)].CurrentPrice);

    // One gem more than the price: if exactly 1 is left, the price shown was the price taken.
    MaterialDataManager::AddMaterialCount(EnumMaterial::gem, price + 1);
    MysteryShop::TapIn(MysteryShop::Row(first), "getZsbtn");
    MysteryShop::Confirm(EnumUIForm::ConfirmPurchaseDailyShop);
    CHECK(MysteryShop::Gems() == 1);
    CHECK(StoreService::IsBought(offers[static_cast<std::size_t>(first)].StoreId));
    CHECK(MysteryShop::Row(first).Find<engine::Node>("soldOutBtn")->Active());
    CHECK_FALSE(MysteryShop::Row(first).Find<engine::Node>("getZsbtn")->Active());

    MemberInfo::Change([](MemberInfoDto& member) { member.CoinsRes = 100'000; });
    MysteryShop::TapIn(MysteryShop::Row(0), "getCoinbtn");
    MysteryShop::Confirm(EnumUIForm::ConfirmPurchaseDailyShop);
    CHECK(MemberInfo::Get().CoinsRes == 100'000 - static_cast<int>(offers[0].CurrentPrice));
}

TEST_CASE("who closes an offer by a tap beside it opens what lies there with the next one") {
    const MysteryShop shop;
    MysteryShop::Open();
    const engine::Node& last = *MysteryShop::Row(8).Find<engine::Node>("getZsbtn");
    REQUIRE(last.ActiveInTree());
    Finger finger;
    // All three taps hit the same spot. The first opens the dialog, the second falls beside the
    // dialog and only closes it, and the third reaches the button again.
    for (const bool opens : {true, false, true}) {
        finger.Tap(Finger::MiddleOf(last), 7);
        CHECK(HasUIForm(EnumUIForm::ConfirmPurchaseDailyShop) == opens);
    }
}

TEST_CASE("nobody pays for random shards before the server has said which there are") {
    MysteryShop shop;
    int bought = 0;
    // Opens the dialog with two random shards for gems and tries to pay. It waits for the requests
    // to settle, so that the counter is final when it's checked.
    const auto buy = [&bought] {
        OpenUIForm(EnumUIForm::ConfirmPurchaseDailyShop,
                   ExchangeOffer{.Goods = RewardUtil::GetMaterialReward(EnumMaterial::RandomSlimeSSFragment, 2),
                                 .Voucher = EnumMaterial::gem,
                                 .Exchange = [&bought](int) { return Exchange(bought); }});
        MysteryShop::Frames();
        Tap(EnumUIForm::ConfirmPurchaseDailyShop, "btnPrice");
        HttpPeer::Settle();
    };
    // Nobody answers at this address, so the list of shards can't be fetched and the exchange must
    // not start.
    Requests::SetBaseUrl("http://127.0.0.1:1");
    buy();
    CHECK(bought == 0);
    Requests::SetBaseUrl(shop.server->Url());
    buy();
    CHECK(bought == 1);
    CHECK_FALSE(GameInfo::Get().SlimeShardIds.empty());
}

TEST_CASE("others cost more each time, four times a day; gems are free once a day") {
    const MysteryShop shop;
    MysteryShop::Open();
    Tap(EnumUIForm::DailyShopNew, "GetDiamond");
    CHECK(MysteryShop::Gems() == 20);
    CHECK_FALSE(MysteryShop::Shows("GetDiamond"));

    StoreService::ResetDailyShopItemList(ServerTimeComponent::GetServerDateStr(), 1, false);  // the first was an advert
    // With the 20 free gems that makes 370. The refreshes then cost 50, 100 and 200, which leaves
    // 320, 220 and 20.
    MaterialDataManager::AddMaterialCount(EnumMaterial::gem, 350);
    for (const int left : {320, 220, 20}) {
        CHECK(MysteryShop::Shows("refreshDailyShopBtn"));
        const std::string before = MysteryShop::Codes();
        Tap(EnumUIForm::DailyShopNew, "refreshDailyShopBtn");
        MysteryShop::Confirm(EnumUIForm::RefreshDailyShop);
        CHECK(MysteryShop::Gems() == left);
        CHECK(MysteryShop::Codes() != before);
    }
    // The advert and the three that were paid for make four, so there is no further refresh today.
    CHECK_FALSE(MysteryShop::Shows("refreshDailyShopBtn"));
    CHECK_FALSE(MysteryShop::Shows("GetDiamond"));

    ServerTimeComponent::SetServerTime(DateTimeUtility::Parse("2026-05-05 00:00:01"));
    engine::Fire(NewDayEventArgs{});
    MysteryShop::Frames();
    CHECK(MysteryShop::Shows("refreshDailyShopBtn"));
    CHECK(MysteryShop::Shows("GetDiamond"));
}

TEST_CASE("the shop's tab shows that a new week brings something free") {
    const MysteryShop player;
    MemberDataManager::UnLockWorld(2);
    MemberDataManager::SetMaxMave(2, 12);
    for (int week = 0; week < 2; ++week) {
        MysteryShop::Open();
        CHECK(MysteryShop::Shows("tabWeekTip"));
        Tap(EnumUIForm::DailyShopNew, "tabWeek");
        // The week ends while its tab is open. The loop then closes the form, so that the second
        // round shows the dot on a new opening as well.
        ServerTimeComponent::SetServerTime(ServerTimeComponent::GetServerTime() + std::chrono::days(7));
        MysteryShop::Frames(30);
        Fire(NewDayEventArgs{});
        MysteryShop::Frames();
        CHECK(MysteryShop::Shows("timeLeftWrapper"));  // until the next one
        GetUIForm(EnumUIForm::DailyShopNew)->Close();
    }
    MysteryShop::Open();  // today's offers are in front
    ServerTimeComponent::SetServerTime(ServerTimeComponent::GetServerTime() + std::chrono::days(7));
    Fire(NewDayEventArgs{});
    MysteryShop::Frames();
    CHECK(MysteryShop::Shows("tabWeekTip"));
}

TEST_CASE("what is free in the shops of the week and the month changes with them, and is never the same in both") {
    const GiftShop shop;
    ServerTimeComponent::SetServerTime(DateTimeUtility::Parse("2026-05-04 22:00:00"));
    // Gives the prop code of the first free reward in the activity's first bag, or an empty text
    // if nothing in it is free.
    const auto free = [](int activity) {
        const auto goods = DailyShopController::FreeRewards(GiftBagController::GetActivity(activity)->Bags.front());
        return goods.empty() ? "" : goods.front().PropCode;
    };
    std::set<std::string> ofWeeks;
    for (int week = 0; week < 30; ++week) {
        DailyShopController::checkDailyShopCycleRefresh({16, 17});
        const std::string weekly = free(16), monthly = free(17);
        CHECK_FALSE(weekly.empty());
        CHECK_FALSE(monthly.empty());
        CHECK(weekly != monthly);
        // A second check within the same week must leave the goods alone.
        DailyShopController::checkDailyShopCycleRefresh({16, 17});
        CHECK(free(16) == weekly);
        ofWeeks.insert(weekly);
        ServerTimeComponent::SetServerTime(ServerTimeComponent::GetServerTime() + std::chrono::days(7));
    }
    // Over 30 weeks the weekly shop has to go through exactly four different goods.
    CHECK(ofWeeks.size() == 4);
}
