// Where the adventure privilege cards are bought.
#include "commerce/cards/AdventurePrivilegeController.h"
#include "commerce/cards/BoosterStoreItem.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/store/Card.h"
#include "framework/events/CountEvents.h"
#include "framework/events/PurchaseEvents.h"
#include "store/MyIAPManager.h"
#include "ui/Form.h"
#include "ui/dialogs/UITip.h"
#include "ui/time/TimerWrapper.h"

namespace kelvrax {
namespace {

using AdventureCards = AdventurePrivilegeController;

// The data is just a product id; texts, rewards and status are looked up from it on show. The
// status is looked up again when the timer ends, so nothing about ownership is kept in the item.
class AdventurePrivilegeCardItem final : public ItemView<std::string> {  // the product
    UI_NODE(Node, cardBg);
    UI_NODE(Node, cardIcon);
    UI_NODE(Label, txtTitle);
    UI_NODE(Label, txtBoost);
    UI_NODE(Label, txtDropRate);
    UI_NODE(Node, dailyRewardRoot);
    UI_NODE(List<RewardsDto>, ticketNode);
    UI_NODE(List<RewardsDto>, gemNode);
    UI_NODE(TimerWrapper, timer);
    UI_NODE(Button, btnPrice);
    UI_NODE(Button, btnPriceGrey);
    UI_NODE(Node, btnActived);
    UI_NODE(Label, txtButton);
    UI_NODE(Label, txtButtonGrey);

    void OnInit() override {
        Click(btnPrice, [this] { MyIAPManager::Purchase(Data()); });
        Click(btnPriceGrey, [] { ShowTip("Only one Adventure Card can be actived at the same time."); });
    }
    void OnShow() override {
        // The id needs a row in the store table, and that row's Id needs a Card, since both
        // results are used directly.
        const Card& card = *Card::Find(GetData<DataStore>().GetDataByProductId(Data())->Id);
        // Only the normal card answers with tickets. So 13007 gets the blue background and the
        // daily block with 10 tickets, while 13009 gets violet and no block.
        const auto tickets = card.ComesByItself();
        Markup::Set(cardBg, "src", tickets.empty() ? "btn.violet" : "btn.blue");
        Markup::Set(cardIcon, "src", fmt::format("item.{}", card.Material()));
        txtTitle.SetText(AdventureCards::GetAdCardTitleByProductId(Data()));
        txtBoost.SetTerm("Shop/Unlock #number# Gameplay Speed Bonus", AdventureCards::GetGameSpeedByProductId(Data()));
        txtDropRate.SetText(AdventureCards::GetClaimAdTicketsTextByProductId(Data()));
        dailyRewardRoot.SetActive(!tickets.empty());
        ticketNode.Show(tickets);
        gemNode.Show(std::vector{RewardUtil::GetMaterialReward(EnumMaterial::gem, AdventureCards::GetGems(Data()))});
        const IAPSkuItem* product = MyIAPManager::GetProduct(Data());
        // Both labels get the price now, because ShowStatus may later swap the buttons without
        // touching their texts. A product that isn't in the store list leaves them empty.
        for (Label* price : {&txtButton, &txtButtonGrey}) price->SetText(product ? product->formatPrice : "");
        ShowStatus();
    }
    // The three statuses exclude each other, so one of the three nodes is visible at a time.
    void ShowStatus() {
        const AdventureCards::Status status = AdventureCards::GetCardStatus(Data());
        btnPrice.GetNode().SetActive(status == AdventureCards::Buyable);
        btnPriceGrey.GetNode().SetActive(status == AdventureCards::Blocked);
        btnActived.SetActive(status == AdventureCards::Owned);
        const auto end = AdventureCards::GetEndTimeByProductId(Data());
        // Only an owned card counts down. When its time ends the status is read afresh, which can
        // turn the owned mark back into a price button without the form being reopened.
        timer.SetEndAt(status == AdventureCards::Owned ? MillisecondsOf(end) : std::nullopt, [this] {
            ShowStatus();
            return true;
        });
    }
};
REGISTER_ITEM(AdventurePrivilegeCardItem);

class AdventurePrivilegeCardUI final : public Form<> {
    UI_NODE(Label, adTickets);
    UI_NODE(List<std::string>, cardItems);

    // A purchase can change the status of both cards, so it redraws all; a change of tickets
    // redraws only their count.
    void OnOpen() override {
        ShowCards();
        On<PurchaseAdventurePrivilegeCardEventArgs>([this](const auto&) { ShowCards(); });
        On<AdTicketEventArgs>([this](const auto&) { ShowTickets(); });
    }
    void ShowCards() {
        ShowTickets();
        // The super card stands first, the normal one second. These ids must match products in the
        // controller's tier table, or the items fall back to a blocked status and an empty title.
        cardItems.Show(std::vector<std::string>{"13009", "13007"});  // the one between them is no longer sold
    }
    void ShowTickets() { adTickets.SetText("x" + MaterialDataManager::GetAllAdTicketMaterialCountStr()); }
};
REGISTER_FORM(AdventurePrivilegeCardUI);

}  // namespace
}  // namespace kelvrax
