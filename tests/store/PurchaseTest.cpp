#include <doctest/doctest.h>

#include "PlayerFile.h"
#include "TestServer.h"
#include "UnreliableWay.h"
#include "data/player/Dots.h"
#include "data/player/GameInfo.h"
#include "data/player/gifts/GiftBags.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/store/OrderDataManager.h"
#include "data/tables/GameTables.h"
#include "data/tables/store/DataStore.h"
#include "engine/app/App.h"
#include "engine/app/Events.h"
#include "engine/base/Deployment.h"
#include "engine/record/Json.h"
#include "net/archive/BuiltinDataComponent.h"
#include "net/store/CNSApi.h"
#include "store/DeliverGoodsUtility.h"
#include "store/MyIAPManager.h"
#include "store/QuickPayManager.h"
#include "ui/OpenUIForm.h"

using namespace kelvrax;

namespace {

struct Shop : TestServer, PlayerFile {
    Shop() {
        LoadGameTables();
        SignIn("ann");
    }
    ~Shop() { engine::UIForms::CloseAll(); }

    static int Gems() { return MaterialDataManager::GetMaterialCount(EnumMaterial::gem); }
    static void Answer(const char* button) {
        REQUIRE(HasUIForm(EnumUIForm::TestStore));
        GetUIForm(EnumUIForm::TestStore)->Find<engine::Button>(button)->Click();
    }
    static std::string Open() { return Ask(CNSApi::GetUnDeliveredOrders)->transactionId; }
    // As when the game ended before it heard of the payment.
    static void Pay(const std::string& order, const std::string& product) {
        CHECK(Ask(CNSApi::QuickOrderCallback, {order, "cp", rec::ToJson(QuickOrderInfoDto{product})}));
    }
    // Who taps on what is paid for already.
    static std::string Reads(const std::string& product) {
        return Reads([&] { MyIAPManager::Purchase(product); });
    }
    static std::string Reads(const std::function<void()>& tap) {
        Texts::SetLanguage("English");
        engine::UIForms::CloseAll();
        tap();
        HttpPeer::Settle();
        CHECK_FALSE(HasUIForm(EnumUIForm::TestStore));
        engine::UIForm* tip = GetUIForm(EnumUIForm::UITip);
        return tip ? tip->Find<Label>("_textTip")->Text() : "";
    }
    static void CheckOrders() {
        CNSController::CheckUnDeliveredOrders().Start();
        HttpPeer::Settle();
    }
};

}  // namespace

TEST_CASE("what is bought arrives once, with its bonus, and the server hears of it") {
    const Shop shop;
    MyIAPManager::Purchase(5);
    Shop::Answer("btnConfirm");
    CHECK(HttpPeer::WaitFor([] { return Shop::Gems() > 0; }));
    CHECK(Shop::Gems() == 120);
    CHECK_FALSE(BuiltinDataComponent::Instance().IsRecoverSuccess());  // it has to reach the cloud soon
    CHECK(HttpPeer::WaitFor([] { return Shop::Open().empty(); }));

    const std::string order = OrderDataManager::GetLast()->TransactionID;
    QuickPayManager::DoShipping("5", order).Start();
    HttpPeer::Settle();
    CHECK(Shop::Gems() == 120);
    MyIAPManager::Purchase("5");
    Shop::Answer("btnConfirm");
    CHECK(HttpPeer::WaitFor([] { return Shop::Gems() == 180; }));
}

TEST_CASE("who has paid gets it at once, also when the server's first answer is lost") {
    Shop shop;
    UnreliableWay way(shop->Url());
    way.mood = UnreliableWay::LosesAnswers;
    Requests::SetBaseUrl(way.Url());
    MyIAPManager::Purchase(5);
    Shop::Answer("btnConfirm");
    CHECK(HasUIForm(EnumUIForm::NetLoading));
    CHECK(HttpPeer::WaitFor([&] { return way.requests >= 1; }));
    way.mood = UnreliableWay::Passes;
    CHECK(HttpPeer::WaitFor([] { return Shop::Gems() == 120; }));
    HttpPeer::Settle();
    CHECK_FALSE(HasUIForm(EnumUIForm::NetLoading));
    CHECK(Shop::Open().empty());
}

TEST_CASE("who hears that a payment has failed, though only its answers were lost, doesn't pay again") {
    const Shop shop;
    UnreliableWay way(Requests::BaseUrl());
    way.mood = UnreliableWay::LosesAnswers;
    Requests::SetBaseUrl(way.Url());
    MyIAPManager::Purchase(5);
    Shop::Answer("btnConfirm");
    HttpPeer::Settle();
    CHECK(HasUIForm(EnumUIForm::UITip));
    CHECK(Shop::Gems() == 0);
    for (const auto& [mood, gems] : {std::pair(UnreliableWay::LosesAnswers, 0), {UnreliableWay::Passes, 120}}) {
        way.mood = mood;
        MyIAPManager::Purchase(5);
        HttpPeer::Settle();
        CHECK_FALSE(HasUIForm(EnumUIForm::TestStore));
        CHECK(Shop::Gems() == gems);
    }
    MyIAPManager::Purchase(5);  // another one
    HttpPeer::Settle();
    Shop::Answer("btnConfirm");
    HttpPeer::Settle();
    CHECK(Shop::Gems() == 180);
}

TEST_CASE("who has paid for what can't be stored yet doesn't pay for it again") {
    const Shop shop;
    CHECK(DeliverGoodsUtility::DeliverGoods("5", "an earlier one"));
    DBComponent::File().Run(
        "CREATE TRIGGER full BEFORE INSERT ON Vantor_OrderRecord BEGIN SELECT RAISE(ABORT, 'full'); END");
    MyIAPManager::Purchase(5);
    Shop::Answer("btnConfirm");
    HttpPeer::Settle();
    for (const int gems : {120, 180}) {
        MyIAPManager::Purchase(5);
        HttpPeer::Settle();
        CHECK_FALSE(HasUIForm(EnumUIForm::TestStore));
        CHECK(Shop::Gems() == gems);
        DBComponent::File().Run("DROP TRIGGER IF EXISTS full");
    }
}

TEST_CASE("who has paid for several things that can't be stored yet pays for none of them again") {
    const Shop shop;
    CHECK(DeliverGoodsUtility::DeliverGoods("5", "an earlier one"));
    DBComponent::File().Run(
        "CREATE TRIGGER full BEFORE INSERT ON Vantor_OrderRecord BEGIN SELECT RAISE(ABORT, 'full'); END");
    const auto isAsked = [](int product) {
        MyIAPManager::Purchase(product);
        CHECK(HttpPeer::WaitFor([] {
            engine::App::Frame(0.05f);
            return !HasUIForm(EnumUIForm::NetLoading);
        }));
        return HasUIForm(EnumUIForm::TestStore);
    };
    for (const int last : {5, 6, 7}) {
        CAPTURE(last);
        REQUIRE(isAsked(last));
        Shop::Answer("btnConfirm");
        HttpPeer::Settle();
        for (int tap = 0; tap < 5; ++tap) {
            for (int paid = 5; paid <= last; ++paid) {
                CAPTURE(tap);
                CAPTURE(paid);
                if (tap > 0) CNSController::CheckUnDeliveredOrders().Start();  // the game looks by itself, too
                REQUIRE_FALSE(isAsked(paid));
            }
        }
    }
    CHECK(Shop::Reads("5").starts_with("Your progress can't be saved"));
    DBComponent::File().Run("DROP TRIGGER full");
    Shop::CheckOrders();
    CHECK(Shop::Gems() == 120 + 60 + 600 + 1360);
}

TEST_CASE("who has paid for a card that the server doesn't confirm doesn't pay for it again, and reads why") {
    Shop shop;
    UnreliableWay way(Requests::BaseUrl());
    way.whenAnswered = [&] { way.mood = way.requests % 2 ? UnreliableWay::Passes : UnreliableWay::LosesAnswers; };
    Requests::SetBaseUrl(way.Url());
    MyIAPManager::Purchase("9902");
    Shop::Answer("btnConfirm");
    HttpPeer::Settle();
    CHECK(HasUIForm(EnumUIForm::UITip));
    CHECK(Shop::Reads("9902") == "No connection right now. Reconnect and try again.");
    way.requests = 0;
    CHECK(Shop::Reads([] { CNSController::RestorePurchases().Start(); }) ==
          "No connection right now. Reconnect and try again.");
    CHECK_FALSE(OrderDataManager::GetLast());
    Requests::SetBaseUrl(shop->Url());
    CHECK(Shop::Reads("9902").empty());
    CHECK(OrderDataManager::GetLast());
}

TEST_CASE("who asks for what they have paid for reads whether all of it has come") {
    const Shop shop;
    const auto ask = [] { CNSController::RestorePurchases().Start(); };
    CHECK(Shop::Reads(ask) == "Your purchases are up to date.");
    Shop::Pay("1", "500");
    CHECK(Shop::Reads(ask) == "This event is over. See you at the next one!");
    Requests::SetBaseUrl("http://127.0.0.1:1");
    CHECK(Shop::Reads(ask) == "No connection right now. Reconnect and try again.");
}

TEST_CASE("who has paid for a pass whose event is over reads that") {
    const Shop shop;
    Shop::Pay("1", "500");
    Shop::CheckOrders();
    CHECK(Shop::Reads("500") == "This event is over. See you at the next one!");
}

TEST_CASE("who cancels gets and pays nothing, and so does everybody where the store is off") {
    const Shop shop;
    MyIAPManager::Purchase(5);
    Shop::Answer("btnCancel");
    HttpPeer::Settle();
    CHECK(HasUIForm(EnumUIForm::UITip));
    engine::UIForms::CloseAll();
    engine::Deployment::Set("TestStore", "off");
    MyIAPManager::Purchase(5);
    engine::Deployment::Set("TestStore", "on");
    CHECK_FALSE(HasUIForm(EnumUIForm::TestStore));
    CHECK(HasUIForm(EnumUIForm::UITip));
    CHECK(Shop::Open().empty());
    CHECK(Shop::Gems() == 0);
}

TEST_CASE("nobody pays for a pack that has got other goods meanwhile") {
    const Shop shop;
    constexpr int Product = 50202;
    MyIAPManager::Purchase(Product);
    RemoteGiftBagDto other;
    other.Bag = *GiftBags::OfStore(Product);
    other.Bag.MaterialId = "1001&1";
    GiftBags::Replace(other.Bag.ActivityId, {other});
    Shop::Answer("btnConfirm");
    HttpPeer::Settle();
    CHECK(Shop::Open().empty());
    CHECK(Shop::Gems() == 0);
}

TEST_CASE("nobody is asked to pay for what the game can't deliver") {
    const Shop shop;
    MyIAPManager::SetProduct({.productId = "mystery", .title = "Mystery", .desc = "Mystery", .price = "6"});
    MyIAPManager::Purchase("mystery");
    CHECK_FALSE(HasUIForm(EnumUIForm::TestStore));
    CHECK(HasUIForm(EnumUIForm::UITip));
}

TEST_CASE("paid orders are delivered later, whatever came between, and one that can't be doesn't hold up the others") {
    const Shop shop;
    Shop::Pay("1", "no such product");
    Shop::Pay("2", "5");
    Shop::Pay("3", "6");
    Shop::CheckOrders();
    CHECK(Shop::Gems() == 120 + 600);
    CHECK(Shop::Open() == "1");

    Shop::Pay("4", "7");
    DBComponent::File().Run(
        "CREATE TRIGGER full BEFORE INSERT ON Vantor_OrderRecord BEGIN SELECT RAISE(ABORT, 'full'); END");
    for (int i = 0; i < 2; ++i) Shop::CheckOrders();
    CHECK(Shop::Gems() == 720);
    DBComponent::File().Run("DROP TRIGGER full");
    for (int i = 0; i < 3; ++i) Shop::CheckOrders();
    CHECK(Shop::Gems() == 720 + 1360);
}

TEST_CASE("who left while a card was on its way has it as soon as they are back") {
    const Shop shop;
    const auto card = std::ranges::find_if(GetData<DataStore>().GetAllData(), [](const StoreData& row) {
        return row.IsSubscribe && DeliverGoodsUtility::CanDeliver(row.ProductId);
    });
    Shop::Pay("1", card->ProductId);
    QuickPayManager::DoShipping(card->ProductId, "1").Start();
    CNSController::CheckUnDeliveredOrders().Start();
    Shop::SignIn("ann");
    CHECK_FALSE(OrderDataManager::GetOrderRecord("1"));
    Shop::CheckOrders();
    CHECK(OrderDataManager::GetOrderRecord("1"));
}

TEST_CASE("passes are bought for their own track, the player is congratulated, and what is open shows it") {
    const Shop shop;
    bool shown = false;
    const auto screens = engine::Events::Subscribe<PlayerChangedEventArgs>([&](const auto&) { shown = true; });
    Dot::Watch();
    const std::pair<const char*, bool GameInfoDto::*> passes[] = {{"22", &GameInfoDto::OrderType},
                                                                  {"29", &GameInfoDto::SevenDayEventBuyType},
                                                                  {"130", &GameInfoDto::OrderPassPremium},
                                                                  {"131", &GameInfoDto::OrderPassUltimate}};
    for (const auto& [product, bought] : passes) {
        CAPTURE(std::string(product));
        CHECK_FALSE(GameInfo::Get().*bought);
        CHECK(DeliverGoodsUtility::DeliverGoods(product, std::string("order of ") + product));
        CHECK(GameInfo::Get().*bought);
        for (int i = 0; i < 2; ++i) engine::Events::Dispatch();
        CHECK(std::exchange(shown, false));
        REQUIRE(HasUIForm(EnumUIForm::CongratulateBattlePass));
        GetUIForm(EnumUIForm::CongratulateBattlePass)->Find<engine::Button>("closeBtn")->Click();
        CHECK_FALSE(HasUIForm(EnumUIForm::CongratulateBattlePass));
    }
}
