// The goods of the booster page that are bought once, again and again, or in a form of their own.
#include "commerce/cards/AdventurePrivilegeController.h"
#include "commerce/cards/BoosterStoreItem.h"
#include "data/player/GameInfo.h"
#include "engine/app/Events.h"
#include "framework/events/PurchaseEvents.h"
#include "store/AutoBattleCardController.h"
#include "store/MyIAPManager.h"
#include "ui/Form.h"
#include "ui/OpenUIForm.h"
#include "ui/time/TimerWrapper.h"

namespace kelvrax {
namespace {

// Goods that are owned for good once bought. The price is set once on show, while the owned state
// is drawn again on each common purchase event, which turns the buy button into the grey one.
class GoodsForGood final : public BoosterStoreItem {
    UI_NODE(Button, btnBuy);
    UI_NODE(Button, btnGray);
    UI_NODE(Label, textPrice);

    void OnInit() override {
        Click(btnBuy, [this] { Buy(); });
    }
    void OnShow() override {
        ShowPrice(textPrice);
        ShowOwned();
        On<PurchaseCommonEventArgs>([this](const auto&) { ShowOwned(); });
    }
    void ShowOwned() {
        const GameInfoDto& game = GameInfo::Get();
        // Any type other than RemoveAds is judged by the speed goods, so a further kind of lasting
        // goods needs a case of its own here.
        const bool owned = Row().Type == "RemoveAds" ? game.HaveRemoveAdsGoods : game.HaveGameplay5xSpeedGoods;
        btnBuy.GetNode().SetActive(!owned);
        btnGray.GetNode().SetActive(owned);
    }
};
REGISTER_ITEM(GoodsForGood);

// Can be bought again and again, so there is no owned state to draw and no purchase event to
// listen for.
class GoodsForUse final : public BoosterStoreItem {
    UI_NODE(Button, btnPurchase);
    UI_NODE(Label, priceText);

    void OnInit() override {
        Click(btnPurchase, [this] { Buy(); });
    }
    void OnShow() override { ShowPrice(priceText); }
};
REGISTER_ITEM(GoodsForUse);

// The entry to the adventure cards. It never buys by itself but opens the form where the cards are
// sold.
class AdventurePrivilegeCardBoosterItem final : public BoosterStoreItem {
    UI_NODE(TimerWrapper, timerWrapper);
    UI_NODE(Button, btnSubscribe);
    UI_NODE(Label, txtBtnSubscribe);
    UI_NODE(Node, greyBg);

    void OnInit() override {
        Click(btnSubscribe, [] { OpenUIForm(EnumUIForm::AdventureCardSubscribe); });
    }
    void OnShow() override {
        ShowCard();
        On<PurchaseAdventurePrivilegeCardEventArgs>([this](const auto&) { ShowCard(); });
    }
    void ShowCard() {
        // A purchase may move the end date, so the event sets the timer anew as well as the
        // button. When the time ends only the button is redrawn. There is no end to count to
        // without a card or with a medium or super one.
        timerWrapper.SetEndAt(MillisecondsOf(AdventurePrivilegeController::GetMaxEndTime()), [this] {
            ShowButton();
            return true;
        });
        ShowButton();
    }
    void ShowButton() {
        // Owned here means medium or super. With just the normal card the button stays usable,
        // because super can still be bought.
        const bool owned = AdventurePrivilegeController::ShouldShowAdventureCardEntryAsOwned();
        btnSubscribe.SetInteractable(!owned);
        greyBg.SetActive(owned);
        txtBtnSubscribe.SetTerm(owned ? "Owned" : "Home/Go Now");
    }
};
REGISTER_ITEM(AdventurePrivilegeCardBoosterItem);

// The entry to the subscriptions. It shows a countdown only; the form it opens deals with status
// and purchase.
class AutoBattleCardItem final : public BoosterStoreItem {
    UI_NODE(TimerWrapper, timerWrapper);
    UI_NODE(Button, btnSubscribe);

    void OnInit() override {
        Click(btnSubscribe, [] { OpenUIForm(EnumUIForm::AutoGrindCardSubscribe); });
    }
    void OnShow() override {
        ShowEnd();
        On<PurchaseAutoBattleCardEventArgs>([this](const auto&) { ShowEnd(); });
    }
    // It may have been renewed: the server knows.
    void ShowEnd() {
        // When the time ends nothing is redrawn here. The server is asked, and the countdown gets
        // a new end only with the next purchase event for these cards or when the item is shown
        // again.
        timerWrapper.SetEndAt(MillisecondsOf(AutoBattleCardController::GetEndTime()), [] {
            AutoBattleCardController::RequestSubscribePurchases().Start();
            return true;
        });
    }
};
REGISTER_ITEM(AutoBattleCardItem);

// Sells a single product, known by its store number instead of a product id text, so both the
// purchase and the price lookup use the same enum value.
class HomeResetTalent final : public Form<> {
    UI_NODE(Button, btnPurchase);
    UI_NODE(Label, priceText);

    void OnInit() override {
        Click(btnPurchase, [] { MyIAPManager::Purchase(static_cast<int>(EnumStore::ResetTalents)); });
    }
    void OnOpen() override {
        const IAPSkuItem* product = MyIAPManager::GetProduct(static_cast<int>(EnumStore::ResetTalents));
        // If the product isn't in the store list, the label keeps the text it already has.
        if (product) priceText.SetText(product->formatPrice);
    }
};
REGISTER_FORM(HomeResetTalent);

}  // namespace
}  // namespace kelvrax
