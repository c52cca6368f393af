/*
 * Opens the shop's page at a given section and checks its tabs, its free goods, its dot and the
 * purchase of gold. The fixture sets the clock and the state of the free goods before the form
 * opens. After that the tests click in the bound lists, let frames pass and compare what is shown
 * with the player's balances. Clock and deployment settings are shared between tests, so they are
 * put back after use.
 */
#include <doctest/doctest.h>

#include "data/player/BaseCoinCount.h"
#include "data/player/Dots.h"
#include "data/player/GameInfo.h"
#include "data/player/MemberInfo.h"
#include "data/player/store/Goods.h"
#include "data/tables/store/DataStore.h"
#include "engine/app/List.h"
#include "engine/base/Deployment.h"
#include "framework/ServerTimeComponent.h"
#include "framework/events/NavigationEvents.h"
#include "framework/events/ShopEvents.h"
#include "heroes/SignedIn.h"

using namespace kelvrax;

namespace {

struct ShopPage : SignedIn {
    explicit ShopPage(const std::string& section = "diamonds") {
        ServerTimeComponent::SetServerTime(DateTimeUtility::Parse("2026-05-04 12:00:00"));
        MemberDataManager::SetShopFreeCliamState();
        OpenUIForm(EnumUIForm::HomeShop, QuestGoToPagesEventArgs{.PageType = "Shop", .Section = section});
        Frames();
    }
    ~ShopPage() { ServerTimeComponent::Reset(); }

    // Looks the row up anew at each call, so a test sees the views as they are after its last
    // click. The row must exist, as at() throws otherwise.
    static engine::View& Goods(const char* list, std::size_t row = 0) {
        return *GetUIForm(EnumUIForm::HomeShop)->Bind<engine::List<const StoreData*>>(list).Views().at(row);
    }
    static bool Shows(const char* list, const char* part) {
        return Goods(list).Find<engine::Node>(part)->ActiveInTree();
    }
    static int Gems() { return MaterialDataManager::GetMaterialCount(EnumMaterial::gem); }
};

}  // namespace

TEST_CASE("each way into the shop leads to its tab") {
    // An empty section leads to the equipment, while gems and diamonds both lead to the same page.
    // Of the four pages exactly that one may be active.
    for (const auto& [section, page] : std::map<std::string, std::string>{
             {"", "centerEquipmentShop"}, {"gems", "centerRecharge"}, {"diamonds", "centerRecharge"}}) {
        const ShopPage shop(section);
        for (const char* each : {"centerEquipmentShop", "centerRecharge", "CenterRelic", "CenterArtifacts"})
            CHECK(ShopPage::Part(EnumUIForm::HomeShop, each).Active() == (each == page));
    }
}

TEST_CASE("gems and gold are free at once the first time, then every eight hours for an advert") {
    const ShopPage shop;
    // With this set, the offer marked with a video also pays out on a click and a few frames.
    GameInfo::Change([](GameInfoDto& game) { game.HaveRemoveAdsGoods = true; });
    const auto coins = [] { return MemberInfo::Get().CoinsRes; };
    // Halved as an integer and doubled again below, so that an odd count doesn't spoil the sum:
    // 101 would give 50 and then 100.
    const int half = MemberDataManager::getBaseCoinCount() / 2;
    for (const char* goods : {"diamond1", "gold1"}) {
        CAPTURE(goods);
        // The clock goes back to noon for the second goods, as the first round has left it past
        // eight in the evening.
        ServerTimeComponent::SetServerTime(DateTimeUtility::Parse("2026-05-04 12:00:00"));
        for (const bool first : {true, false}) {
            CHECK(ShopPage::Shows(goods, "btnFree"));
            CHECK(ShopPage::Shows(goods, "video") != first);
            ShopPage::Goods(goods).Find<engine::Button>("btnFree")->Click();
            ShopPage::Frames();
        }
        CHECK_FALSE(ShopPage::Shows(goods, "btnFree"));
        CHECK(ShopPage::Shows(goods, "tmpTime"));
        ServerTimeComponent::SetServerTime(DateTimeUtility::Parse("2026-05-04 20:00:01"));
        ShopPage::Frames(25);
        CHECK(ShopPage::Shows(goods, "btnFree"));
    }
    CHECK(ShopPage::Gems() == 20);
    CHECK(coins() == 2 * half);
}

TEST_CASE("what is free for an advert has its dot only where there is one; what is free at once always has") {
    const std::string adverts = engine::Deployment::Text("Adverts");
    // Switched off before the page is built. After both immediate gifts are taken, the remaining
    // ones need an advert that isn't there, so no dot is due.
    engine::Deployment::Set("Adverts", "off");
    const ShopPage shop;
    for (const char* goods : {"diamond1", "gold1"}) {
        CHECK(Dot::IsDue("shop.recharge"));
        ShopPage::Goods(goods).Find<engine::Button>("btnFree")->Click();
        ShopPage::Frames();
    }
    CHECK_FALSE(Dot::IsDue("shop.recharge"));
    // Puts the setting back for other tests and serves the last check too: with adverts there
    // again, the dot returns once the event is fired.
    engine::Deployment::Set("Adverts", adverts);
    Fire(DotsChanged{});
    ShopPage::Frames();
    CHECK(Dot::IsDue("shop.recharge"));
}

TEST_CASE("gold is bought for the gems that it shows, or nothing changes") {
    const ShopPage shop;
    const int hour = MemberDataManager::getBaseCoinCount();
    // 100 gems pay for one purchase at 60 and leave 40. That is too little for the second, which
    // must change neither gems nor coins.
    MaterialDataManager::AddMaterialCount(EnumMaterial::gem, 100);
    const auto buy = [] {
        ShopPage::Goods("gold3").Find<engine::Button>("btnCoin")->Click();
        ShopPage::Frames();
        REQUIRE(HasUIForm(EnumUIForm::ConfirmPurchaseHourCoin));
        Tap(EnumUIForm::ConfirmPurchaseHourCoin, "btnPrice");
    };
    buy();
    CHECK(ShopPage::Comes([] { return !HasUIForm(EnumUIForm::ConfirmPurchaseHourCoin); }));
    CHECK(ShopPage::Gems() == 40);
    CHECK(MemberInfo::Get().CoinsRes == 3 * hour);
    CHECK(Collection<MemberGemConverGoldRecord>::All().size() == 1);
    buy();
    CHECK(ShopPage::Comes([] { return HasUIForm(EnumUIForm::UITip); }));  // too few are left
    CHECK(ShopPage::Gems() == 40);
    CHECK(MemberInfo::Get().CoinsRes == 3 * hour);
}
