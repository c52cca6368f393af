#include <doctest/doctest.h>

#include "PlayerFile.h"
#include "TestServer.h"
#include "UnreliableWay.h"
#include "data/player/BaseCoinCount.h"
#include "data/player/GameInfo.h"
#include "data/player/MemberCoins.h"
#include "data/player/Worlds.h"
#include "data/player/equipment/MemberInscriptionDo.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/Grant.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/store/OrderDataManager.h"
#include "data/tables/GameTables.h"
#include "net/channel/DesktopChannel.h"
#include "net/store/CNSApi.h"
#include "net/store/RefundApi.h"
#include "store/DeliverGoodsUtility.h"
#include "store/MyIAPManager.h"
#include "store/QuickPayManager.h"
#include "store/RefundManager.h"
#include "ui/OpenUIForm.h"

using namespace kelvrax;
using engine::Task;

namespace {

// A bag with something drawn by chance, an hour of income and whatever its buyer chose.
void GiveBag(const PaidGoods& goods) {
    Grant grant({}, "bag." + goods.orderId);
    grant.Add(RewardUtil::Read("13304&2#1007&1#4004&5#" + goods.chosen));
    grant.Commit();
    GameInfo::Change([](GameInfoDto& game) { game.IsUnlockSpeed = true; });
}
void TakeBag(const PaidGoods& goods) {
    CHECK(goods.chosen == "4003&7");
    GameInfo::Change([](GameInfoDto& game) { game.IsUnlockSpeed = false; });
}
REGISTER_GOODS(TestedBag, GiveBag, TakeBag);

std::optional<StoreData> FindBag(const std::string& productId) {
    if (productId != "tested.bag") return std::nullopt;
    DRStore row;
    row.Name = "Bag";
    row.Type = "TestedBag";
    return StoreData(row);
}
REGISTER_PRODUCTS(FindBag);

struct Shop : TestServer, PlayerFile {
    Shop() {
        LoadGameTables();
        SignIn("ann");
    }
    // The store's word, as the game server gets it.
    static void Pay(const std::string& order, const QuickOrderInfoDto& goods) {
        CHECK(Ask(CNSApi::QuickOrderCallback, {order, "cp", rec::ToJson(goods), 6}));
    }
    static void PayBack(const std::string& order) {
        DesktopChannel::Refund(order);
        HttpPeer::Settle();
    }
    static void Deliver() { Run(CNSController::CheckUnDeliveredOrders()); }
    static void TakeBack() { Run(RefundManager::InitRefundOrder()); }
    static void Run(Task<> task) {
        std::move(task).Start();
        HttpPeer::Settle();
    }
    static int Runes() { return static_cast<int>(Collection<MemberInscriptionDo>::All().size()); }
};

}  // namespace

TEST_CASE("a refund takes back exactly what the order brought, by chance, by choice or by the player's income then") {
    const Shop shop;
    Shop::Pay("1", {"tested.bag", "4003&7"});
    Shop::Deliver();
    CHECK(Shop::Runes() == 2);
    CHECK(MaterialDataManager::GetMaterialCount(4003) == 7);
    CHECK(GameInfo::Get().IsUnlockSpeed);
    const std::int64_t hour = MemberDataManager::GetMemberCoin();
    CHECK(hour > 0);
    MemberDataManager::UnLockWorld(12);
    MemberDataManager::SetMaxMave(12, 20);
    REQUIRE(MemberDataManager::getBaseCoinCount() > hour);

    Shop::TakeBack();  // nothing was refunded yet
    CHECK(Shop::Runes() == 2);
    Shop::PayBack("1");
    for (int start = 0; start < 2; ++start) {
        Shop::TakeBack();
        CHECK(Shop::Runes() == 0);
        CHECK(MemberDataManager::GetMemberCoin() == 0);
        CHECK(MaterialDataManager::GetMaterialCount(4003) == 0);
        CHECK(MaterialDataManager::GetMaterialCount(4004) == 0);
        CHECK_FALSE(GameInfo::Get().IsUnlockSpeed);
        MemberDataManager::AddMemberCoin(0);
    }
    Shop::Deliver();
    CHECK(Shop::Runes() == 0);
}

TEST_CASE("a game that ends right after the payment brings the goods at its next start, as they were chosen") {
    Shop shop;
    MyIAPManager::SetProduct({.productId = "tested.bag", .title = "Bag", .price = "6"});
    MyIAPManager::Purchase("tested.bag", "4003&7");
    REQUIRE(HasUIForm(EnumUIForm::TestStore));
    GetUIForm(EnumUIForm::TestStore)->Find<engine::Button>("btnConfirm")->Click();
    engine::UIForms::CloseAll();
    engine::Session::End();  // what it has asked for is never answered
    HttpPeer::Settle();      // yet the server hears of the payment, before a new sign-in makes its token worthless
    Shop::SignIn("ann");
    shop.Reopen();
    HttpPeer::Settle();
    CHECK(MaterialDataManager::GetMaterialCount(4003) == 0);
    for (int start = 0; start < 2; ++start) Shop::Deliver();
    CHECK(MaterialDataManager::GetMaterialCount(4003) == 7);
    CHECK(Shop::Runes() == 2);
}

TEST_CASE("the server hears what a refund no longer found, also when its first answer is lost") {
    Shop shop;
    Shop::Pay("1", {"tested.bag", "4003&7"});
    Shop::Deliver();
    MaterialDataManager::SubtractMaterialCount(4004, 3);
    Shop::PayBack("1");
    UnreliableWay way(shop->Url());
    way.delay = 100;
    Requests::SetBaseUrl(way.Url());
    const auto owed = [] { return Records<&OrderCustomRewardRecord::TransactionID>::Find("1").Missing.size(); };
    RefundManager::InitRefundOrder().Start();
    CHECK(HttpPeer::WaitFor([] { return MaterialDataManager::GetMaterialCount(4004) == 0; }));
    way.mood = UnreliableWay::LosesAnswers;
    HttpPeer::Settle();
    CHECK(owed() == 1);
    way.mood = UnreliableWay::Passes;
    Shop::TakeBack();
    CHECK(owed() == 0);
}

TEST_CASE("what was paid back before it was delivered never comes, and nobody else's order can be touched") {
    const Shop shop;
    Shop::Pay("1", {"tested.bag", "4003&7"});
    Shop::PayBack("1");
    Shop::Deliver();
    CHECK(Shop::Runes() == 0);
    Shop::Pay("2", {"tested.bag", "4003&7"});
    Shop::SignIn("bob");
    CHECK(Shop::Ask(CNSApi::QuickRefundCallback, {"2"}).Code() == 404);
    CHECK(Shop::Ask(RefundApi::RefundList)->empty());
}
