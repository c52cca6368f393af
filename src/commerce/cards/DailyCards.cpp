// What the booster page gives each day: free gems, and the goods of the cards that the player has.
#include "commerce/cards/BoosterStoreItem.h"
#include "data/player/analytics/ShopController.h"
#include "data/player/offers/MonthlyCards.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/store/Card.h"
#include "data/player/store/FreeClaim.h"
#include "data/player/store/LifetimeSupplyCard.h"
#include "data/tables/catalogue/DataMaterials.h"
#include "engine/app/Events.h"
#include "framework/CrossDayComponent.h"
#include "framework/events/PurchaseEvents.h"
#include "framework/events/ShopEvents.h"
#include "ui/rewards/ShowRewards.h"
#include "ui/time/TimerWrapper.h"

namespace kelvrax {
namespace {

constexpr int DailyGems = 99;  // its row in the store

// A card that everybody has.
class DailyGemsCard final : public Card {
public:
    // The one number serves twice: cast to EnumStore it tells Card which store entry this is, and
    // Row() looks up the table's row with it.
    DailyGemsCard()
        : Card({.store = static_cast<EnumStore>(DailyGems),
                .material = EnumMaterial::DailyGem,
                .code = "BoosterClaimAll.DailyDiamond",
                .source = "gems"}) {}

    bool Runs() const override { return true; }
    void Buy(Grant&, const Order&) const override {}
    std::vector<RewardsDto> Daily() const override {
        return {RewardUtil::GetMaterialReward(EnumMaterial::gem, Row().Num())};
    }
    // The state lives in the FreeClaim of the row, not in the card: IsClaimed reads what
    // SetClaimed has taken, so both must ask with the same row.
    bool IsClaimed() const override { return !FreeClaim::Of(Row()).Ready(); }
    void SetClaimed() const override {
        FreeClaim::Of(Row()).Take();
        // Left to AfterCommit, so that the report follows the saved claim instead of going out in
        // the middle of its transaction.
        DBComponent::AfterCommit(
            [] { ShopController::shop_action_buy(ShopEnum::MainShop, ShopTabEnum::Boosters, "daily_gifts", "free"); });
    }

private:
    // Row 99 has to be in the table, for the pointer is dereferenced as it is.
    static const StoreData& Row() { return *GetData<DataStore>().GetData(DailyGems); }
};
// Built during static initialisation, when no table need be loaded yet. That is why the
// constructor takes constants alone and Row() looks its row up at each call.
const DailyGemsCard dailyGems;

// Their rows show anew whatever may have changed.
class DailyItem : public BoosterStoreItem {
protected:
    // The id of the row ties the good to its card: a row that is shown by one of these items needs
    // a card of the same id.
    const Card& TheCard() const { return *Card::Find(Row().Id); }
    void Claim() const { ShowRewards(TheCard().Claim()); }
    virtual void ShowState() = 0;
    // Fires an event instead of calling ShowState, which a static function couldn't do. The item
    // hears it through its subscription in OnShow, and so does the page with its button for all.
    static void CountDown(TimerWrapper& left) {  // at its end "claim all" is there, too
        left.SetEndAtNewDay(TimerWrapper::ClockFormat, [] { engine::Fire(BoosterClaimRefreshEventArgs{}); });
    }

    // Subclasses fill in what stays the same and then call this. ShowState runs at once and again
    // after each of the three events, so it must bear repeating and switch its nodes both on and
    // off.
    void OnShow() override {
        ShowState();
        On<BoosterClaimRefreshEventArgs>([this](const auto&) { ShowState(); });
        On<PurchaseCommonEventArgs>([this](const auto&) { ShowState(); });
        On<NewDayEventArgs>([this](const auto&) { ShowState(); });
    }
};

class DailyDiamond final : public DailyItem {
    UI_NODE(Label, count);
    UI_NODE(Button, btnFree);
    UI_NODE(Node, objTime);
    UI_NODE(TimerWrapper, tmpTime);
    UI_NODE(Node, homeIconTips);

    void OnInit() override {
        Click(btnFree, [this] { Claim(); });
    }
    void ShowState() override {
        // Button and timer take turns: just one of btnFree and objTime is active, and the
        // countdown starts only when nothing is due.
        const bool due = TheCard().HasReward();
        count.SetText(fmt::format("x{}", Row().Num()));
        btnFree.GetNode().SetActive(due);
        homeIconTips.SetActive(due);
        objTime.SetActive(!due);
        if (!due) CountDown(tmpTime);
    }
};
REGISTER_ITEM(DailyDiamond);

class MonthlyCardUI final : public DailyItem {
    UI_NODE(Node, imgCard);
    UI_NODE(Label, name);
    UI_NODE(Label, remaining);
    UI_NODE(Node, notInEffect);
    UI_NODE(List<RewardsDto>, purchaseRewardsGet);
    UI_NODE(List<RewardsDto>, dailyRewardsGet);
    UI_NODE(List<RewardsDto>, dailyRewardsGet2);
    UI_NODE(Button, btnBuy);
    UI_NODE(Button, btnPrice);
    UI_NODE(Button, btnClaim);
    UI_NODE(Node, btnGray);
    UI_NODE(TimerWrapper, disTmp);
    UI_NODE(Label, buyTmp);
    UI_NODE(Label, priceTmp);
    UI_NODE(Node, buyTip);

    void OnInit() override {
        Click(btnBuy, [this] { Buy(); });
        Click(btnPrice, [this] { Buy(); });
        Click(btnClaim, [this] { Claim(); });
    }
    // What the card brings doesn't change while it is on show, so it is filled in once here;
    // whatever depends on the day or on a purchase belongs in ShowState.
    void OnShow() override {
        Markup::Set(imgCard, "src", fmt::format("item.{}", TheCard().Material()));
        name.SetTerm("Home/" + GetData<DataMaterials>().GetMaterial(TheCard().Material())->Name);
        const auto* brings = GetData<DataSettingMonthlyCard>().GetDRSettingMonthlyCard(Row().Id);
        std::vector<RewardsDto> daily = RewardUtil::Read(brings->ClaimRewards);
        purchaseRewardsGet.Show(RewardUtil::Read(brings->Rewards));
        // The first daily reward has a list of its own and the others share the second: of three,
        // one goes to dailyRewardsGet and two to dailyRewardsGet2. ClaimRewards must name at least
        // one, because at(0) throws on an empty vector.
        dailyRewardsGet.Show(std::vector(1, daily.at(0)));
        daily.erase(daily.begin());
        dailyRewardsGet2.Show(daily);
        // Both buttons buy the same product, btnPrice while the card doesn't run and btnBuy while
        // it does, so both labels need the price.
        ShowPrice(buyTmp);
        ShowPrice(priceTmp);
        DailyItem::OnShow();
    }
    void ShowState() override {
        // A card that doesn't run shows btnPrice and notInEffect. One that runs shows btnBuy and
        // the days left, with btnClaim while a reward is due, or else btnGray and the countdown.
        const bool runs = TheCard().Runs(), due = TheCard().HasReward();
        notInEffect.SetActive(!runs);
        remaining.GetNode().SetActive(runs);
        remaining.SetTerm("shops.card.left", MemberDataManager::GetMonthlyCardExpireDays(Row().Id));
        btnPrice.GetNode().SetActive(!runs);
        btnBuy.GetNode().SetActive(runs);
        btnClaim.GetNode().SetActive(due);
        buyTip.SetActive(due);
        btnGray.SetActive(runs && !due);
        if (runs && !due) CountDown(disTmp);
    }
};
REGISTER_ITEM(MonthlyCardUI);

class LifetimeSupplyCardItem final : public DailyItem {
    UI_NODE(Label, textDailyGem);
    UI_NODE(Label, textFirstGem);
    UI_NODE(List<RewardsDto>, autoBattleTicketNode);
    UI_NODE(Button, btnClaim);
    UI_NODE(Label, textBuy);
    UI_NODE(Node, claimNode);
    UI_NODE(Node, greyBtnNode);
    UI_NODE(TimerWrapper, textLeftSec);

    void OnInit() override {
        // One button for two things, decided at the tap: a due reward goes first, then the
        // purchase if the card doesn't run. When it runs and today's reward is taken, the tap does
        // nothing.
        Click(btnClaim, [this] {
            if (TheCard().HasReward())
                Claim();
            else if (!TheCard().Runs())
                Buy();
        });
    }
    void OnShow() override {
        // Used for the picture of the reward only; changing it grants nobody more tickets.
        constexpr int tickets = 10;
        textDailyGem.SetText(fmt::format("x{}", LifetimeSupplyCardController::DailyGems));
        textFirstGem.SetText(fmt::format("x{}", LifetimeSupplyCardController::CardGems));
        autoBattleTicketNode.Show(
            std::vector{RewardUtil::GetMaterialReward(EnumMaterial::DailyAutoGrindTicket, tickets)});
        ShowPrice(textBuy);
        DailyItem::OnShow();
    }
    void ShowState() override {
        // Neither node is active while the card doesn't run and nothing is due; btnClaim then
        // buys, at the price that OnShow has set.
        const bool runs = TheCard().Runs(), due = TheCard().HasReward();
        claimNode.SetActive(due);
        greyBtnNode.SetActive(runs && !due);
        if (runs && !due) CountDown(textLeftSec);
    }
};
REGISTER_ITEM(LifetimeSupplyCardItem);

}  // namespace
}  // namespace kelvrax
