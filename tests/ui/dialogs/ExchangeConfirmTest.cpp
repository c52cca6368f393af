/*
 * Opens the exchange dialog for a player with 100 gems, changes the count with its buttons and
 * reads goods and price back as one short string. The purchase goes through a callback that
 * answers after a delay, as a server would. An empty answer means a refusal and keeps the dialog
 * open; a list of rewards closes it and opens the pop-up that shows them.
 */
#include "ui/dialogs/ExchangeConfirm.h"

#include <doctest/doctest.h>

#include "PlayerFile.h"
#include "data/EnumMaterial.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/tables/GameTables.h"
#include "engine/app/App.h"
#include "heroes/SignedIn.h"
#include "ui/OpenUIForm.h"

using namespace kelvrax;

namespace {

using Given = std::optional<std::vector<RewardsDto>>;

// The answer is taken by value, so it lives in the coroutine's frame while the wait runs and
// doesn't change if the shop's field does.
Task<Given> Answer(Given given) {
    co_await engine::RealSeconds(0.1f);
    co_return given;
}

struct Shop {
    PlayerFile file;
    int asked = 0;
    Given given;

    Shop() {
        LoadGameTables();
        MaterialDataManager::AddMaterialCount(EnumMaterial::gem, 100);
    }
    // This body runs before the members are destroyed, so the dialog, whose callback points to
    // this object, closes while file and given still exist.
    ~Shop() { engine::UIForms::CloseAll(); }

    void Open(std::optional<int> most) {
        OpenUIForm(EnumUIForm::GolfShopExchangeConfirm, ExchangeOffer{.Goods = RewardUtil::GetMaterialReward(4004, 3),
                                                                      .Voucher = EnumMaterial::gem,
                                                                      .Price = 30,
                                                                      .Most = most,
                                                                      .Exchange = [this](int count) {
                                                                          asked = count;
                                                                          return Answer(given);
                                                                      }});
    }
    static bool IsOpen() { return HasUIForm(EnumUIForm::GolfShopExchangeConfirm); }
    static Node& In(const char* id) {
        return *Markup::Find(GetUIForm(EnumUIForm::GolfShopExchangeConfirm)->GetNode(), id);
    }
    // The first number is the count, the second the goods, at 3 for each exchange, and the last
    // the price at 30 each.
    static std::string Shown() {  // "4 x12 120", red with a "!"
        const bool red = In("priceRedNum").Active();
        return In("expendNum").Get<Label>()->Text() + " " +
               Markup::Find(In("materialItem").Child(0), "txtNum")->Get<Label>()->Text() + " " +
               In(red ? "priceRedNum" : "priceNum").Get<Label>()->Text() + (red ? "!" : "");
    }
};

}  // namespace

TEST_CASE("a player exchanges as many as the shop gives, and sees when the coins don't suffice") {
    Shop shop;
    shop.Open(4);
    CHECK(Shop::Shown() == "1 x3 30");
    Tap(EnumUIForm::GolfShopExchangeConfirm, "maxBtn");
    // The shop's limit of 4 wins here although 4 * 30 = 120 is more than the 100 gems. The price
    // turns red, and buying must not reach the callback.
    CHECK(Shop::Shown() == "4 x12 120!");
    Tap(EnumUIForm::GolfShopExchangeConfirm, "buyBtn");
    CHECK(shop.asked == 0);
    Tap(EnumUIForm::GolfShopExchangeConfirm, "subtractBtn");
    CHECK(Shop::Shown() == "3 x9 90");
    Tap(EnumUIForm::GolfShopExchangeConfirm, "buyBtn");  // refused
    CHECK(shop.asked == 3);
    CHECK(Shop::IsOpen());
    // The callback reads this field when it is called, so the same count of 3 now succeeds.
    shop.given = std::vector{RewardUtil::GetMaterialReward(4004, 9)};
    Tap(EnumUIForm::GolfShopExchangeConfirm, "buyBtn");
    // One frame of 0.15 seconds is longer than the 0.1 the answer takes.
    engine::App::Frame(0.15f);
    CHECK_FALSE(Shop::IsOpen());
    CHECK(HasUIForm(EnumUIForm::CongratulateCommon));
}

TEST_CASE("without a limit of the shop, the player's coins are one") {
    Shop shop;
    shop.Open({});
    Tap(EnumUIForm::GolfShopExchangeConfirm, "maxBtn");
    // 100 gems at 30 each pay for 3, with 10 left over.
    CHECK(Shop::Shown() == "3 x9 90");
}
