// Where the auto-battle cards are subscribed to.
#include "commerce/cards/BoosterStoreItem.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/store/AutoBattleCards.h"
#include "framework/AppMetricaUtility.h"
#include "framework/events/PurchaseEvents.h"
#include "store/AutoBattleCardController.h"
#include "store/MyIAPManager.h"
#include "ui/Form.h"
#include "ui/dialogs/Confirm.h"
#include "ui/dialogs/UITip.h"
#include "ui/time/TimerWrapper.h"

namespace kelvrax {
namespace {

// One card of the subscription form. What a tap on the main button does depends on the
// controller's status at that moment, not on what was drawn last.
class AutoGrindCardItem final : public ItemView<AutoBattleCard> {
    UI_NODE(Button, btnMain);
    UI_NODE(Button, btnCancel);
    UI_NODE(Label, txtButton);
    UI_NODE(TimerWrapper, timer);
    UI_NODE(Label, txtBoost);
    UI_NODE(Label, txtDropRate);
    UI_NODE(List<RewardsDto>, ticketNode);
    UI_NODE(List<RewardsDto>, gemNode);

    void OnInit() override {
        Click(btnMain, [this] {
            const int status = AutoBattleCardController::GetCardStatus(Product());
            // Comes before the status checks, so a card closed to new subscribers can't be bought
            // and can't have its renewal restored either. For an open card, status 0 buys, RunsOut
            // turns the renewal on again, and Renews does nothing.
            if (!Data().Subscribable)
                ShowTip("常规卡/荣耀卡已停止新订阅", 5);
            else if (status == 0)
                MyIAPManager::Purchase(Product());
            else if (status == RunsOut)
                Renew(Product(), true).Start();
        });
        Click(btnCancel, [this] { Cancel(Product()).Start(); });
    }
    void OnShow() override {
        txtBoost.SetTerm("Shop/Unlock Travel Mode #number# Boost",
                         fmt::format("<color=#71ff99><size=48>x{}</size></color>", Data().MaxBoost));
        // The rate is a fraction, so 0.15 is shown as 15%. At 0 the label isn't touched.
        if (Data().DropRate > 0)
            txtDropRate.SetTerm("Shop/Add XXX Drop Rate",
                                fmt::format("<color=#71ff99><size=48>{:.0f}%</size></color>", Data().DropRate * 100));
        ticketNode.Show(
            std::vector{RewardUtil::GetMaterialReward(EnumMaterial::DailyAutoGrindTicket, Data().DailyCount)});
        gemNode.Show(std::vector{RewardUtil::GetMaterialReward(EnumMaterial::gem, Data().Gems)});
        ShowStatus();
    }
    void ShowStatus() {
        // Draws one of three states. At 0 there is a price and no timer; at Renews the button says
        // subscribed and cancelling is offered, except for a gift; at RunsOut an open card invites
        // the player to subscribe again, while a closed one still reads as subscribed.
        const int status = AutoBattleCardController::GetCardStatus(Product());
        const bool runs = status > 0;
        const IAPSkuItem* product = MyIAPManager::GetProduct(Product());
        timer.GetNode().SetActive(runs);
        btnCancel.GetNode().SetActive(status == Renews && !IsGift());
        // Leaves before the timer is given an end, as a card that doesn't run has none to count
        // to.
        if (!runs) return txtButton.SetText(product ? product->formatPrice : "");
        txtButton.SetTerm(status == RunsOut && Data().Subscribable ? "Home/Subscribe" : "Travel/Subscribed");
        timer.SetEndAt(MillisecondsOf(AutoBattleCardController::GetEndTime(Product())), [this] {
            // The redraw after this doesn't wait for the answer, so it shows the status known so
            // far.
            AutoBattleCardController::RequestSubscribePurchases().Start();  // it may have been renewed
            ShowStatus();
            return true;
        });
    }
    bool IsGift() const {  // of a letter: there is nothing to cancel
        const auto cards = AutoBattleCardDataManager::CardInfo();
        const auto card = std::ranges::find(cards, Product(), &AutoBattleCardDto::ProductId);
        // A card that the player's data doesn't list counts as no gift.
        return card != cards.end() && card->FromMail;
    }

    // Static, with the product id as a copy, because the player may take a while to answer and the
    // item may be gone or show another card by then.
    static Task<> Cancel(std::string productId) {
        const bool sure = co_await AskPlayer("Tips", "travel.card.cancel", "Unsubscribe", "Keep It");
        if (sure) co_await Renew(productId, false);
    }
    static Task<> Renew(std::string productId, bool renews) {
        // Reported before the server is asked, so the event counts cancellations that fail as
        // well. Restoring sends no such event.
        if (!renews)
            ReportEvent("subscription_action",
                        {{"subscription_id", "auto_battler"}, {"action", "canceled"}, {"subscription_type", "weekly"}});
        // The same call turns the renewal on or off, and its answer only chooses between the
        // success and failure tips.
        const bool agreed = co_await AutoBattleCardController::SetRenewal(productId, renews);
        constexpr float Seconds = 5;
        ShowTip(renews   ? agreed ? "Restore Subscription Success." : "Restore Subscription Failed."
                : agreed ? "Cancel Subscription Success."
                         : "Cancel Subscription Failed.",
                Seconds);
    }

    // 0 stands for a card that doesn't run, so any status above 0 means it does. The numbers must
    // stay equal to the controller's.
    enum Status { Renews = 1, RunsOut };  // as the controller counts them
    std::string Product() const { return std::string(Data().ProductId); }
};
REGISTER_ITEM(AutoGrindCardItem);

// Cards that nobody can subscribe to any more are there for those who have them.
class AutoGrindCardSubscribe final : public Form<> {
    UI_NODE(List<AutoBattleCard>, regularCard);
    UI_NODE(List<AutoBattleCard>, honorCard);
    UI_NODE(List<AutoBattleCard>, supremeCard);

    void OnOpen() override {
        ShowCards();
        On<PurchaseAutoBattleCardEventArgs>([this](const auto&) { ShowCards(); });
        // A card can run out while the form is open without any purchase event, so visibility is
        // also checked on a timer. Only the lists are shown or hidden here; their items aren't
        // redrawn.
        const auto hideEnded = [this] { HideOthers(); };
        DoDelay(1, hideEnded, -1).SetRealTime();
    }
    void ShowCards() {
        // Each list holds just one card, so that cards can be hidden separately by their list's
        // node.
        for (std::size_t i = 0; i < std::size(lists_); ++i)
            lists_[i]->Show(std::vector{AutoBattleCardDataManager::Cards[i]});
        HideOthers();
    }
    void HideOthers() {
        for (std::size_t i = 0; i < std::size(lists_); ++i) {
            const AutoBattleCard& card = AutoBattleCardDataManager::Cards[i];
            // An open card is always visible. A closed one stays only while its status is above 0
            // and disappears at the next check after that.
            lists_[i]->GetNode().SetActive(card.Subscribable ||
                                           AutoBattleCardController::GetCardStatus(std::string(card.ProductId)) > 0);
        }
    }
    // The order must follow that of Cards, since the same index is used for both. A fourth card
    // would need its own list here.
    List<AutoBattleCard>* const lists_[3] = {&regularCard, &honorCard, &supremeCard};
};
REGISTER_FORM(AutoGrindCardSubscribe);

}  // namespace
}  // namespace kelvrax
