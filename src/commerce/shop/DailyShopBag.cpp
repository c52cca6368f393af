// Goods of the week or the month in the daily shop: for gems, and one for an advert.
#include "commerce/packs/BagButton.h"
#include "commerce/shop/DailyShopPage.h"
#include "data/EnumMaterial.h"
#include "data/player/analytics/ShopController.h"
#include "data/player/boosts/Privileges.h"
#include "data/player/tasks/Deeds.h"
#include "framework/storage/DBComponent.h"
#include "ui/PriceButton.h"
#include "ui/dialogs/ExchangeConfirm.h"

namespace kelvrax {
namespace {

using How = GiftBagController::How;

// Turns the empty list by which Take says that nothing came into the std::nullopt that the
// dialog's Exchange returns. The bag and `how` are taken by value because the coroutine goes on
// after its caller has returned.
Task<std::optional<std::vector<RewardsDto>>> BuyDailyShopBag(GiftBagVo bag, How how) {
    std::vector<RewardsDto> given = co_await GiftBagController::Take(bag, how);
    if (given.empty()) co_return std::nullopt;
    co_return std::move(given);
}

class DailyShopBag final : public ItemView<GiftBagVo> {
    UI_NODE(List<RewardsDto>, rewardContainer);
    UI_NODE(Label, num);
    UI_NODE(Node, zheKouObj);
    UI_NODE(Label, zheKouNum);
    UI_NODE(PriceButton, buyButton);
    UI_NODE(Label, buyButtonText);
    UI_NODE(BagButton, adButton);
    UI_NODE(Node, finishNodes);

    void OnInit() override {
        Click(buyButton, [this] { Confirm(); });
    }
    void OnShow() override {
        const GiftBagVo& bag = Data();
        // These two settle which button is seen: none once the bag is sold out, the advert button
        // for a bag of that type, the gem button for the others.
        const bool sold = bag.Left() == 0, forAdvert = bag.BagType == static_cast<int>(GiftBagType::AdExchange);
        rewardContainer.Show(bag.Rewards);
        num.SetText(fmt::format("({}/{})", bag.Left(), bag.CanPurchaseCount));
        // 0 means no discount label; 30 is shown as "-30%". This is the bag's own figure, apart
        // from the privilege discount in HowToBuy.
        zheKouObj.SetActive(bag.Multiple != 0);
        zheKouNum.SetText(fmt::format("-{}%", bag.Multiple));
        finishNodes.SetActive(sold);
        buyButton.GetNode().SetActive(!sold && !forAdvert);
        const auto price = GiftBagController::CostOf(bag, HowToBuy());
        buyButtonText.SetText(std::to_string(price));
        buyButton.Need(EnumMaterial::gem, price);
        if (forAdvert && !sold)
            adButton.Show(bag, HowToBuy());
        else
            adButton.GetNode().SetActive(false);
    }

    // The price on the button, the one in the dialog and the purchase itself all start from here,
    // so they agree on the discount. Whoever changes the discount elsewhere would show one price
    // and take another.
    How HowToBuy() const {
        const bool weekly = Data().ActivityId == DailyShopPage::WeeklyShop;
        How how{.discount = PrivilegeControl::GetDiscount(PrivilegeType::DailyShopDiscount),
                .placement = weekly ? "DailyShopWeek" : "DailyShopMonthly"};
        // A bag with a choice has to name what is taken. The player doesn't pick here: it is
        // whatever the bag holds as its rewards at the moment.
        if (!Data().SelectableRewards.empty()) how.chosen = Data().Rewards;  // what is free this time
        const std::string price = Data().IsFree() ? "ad"
                                                  : ShopController::GetPriceItem(
                                                        "ZS", std::to_string(GiftBagController::CostOf(Data(), how)));
        // Runs later, when the item may already show another bag, so it holds copies of the price,
        // title and tab and not `this`. The deed and the report wait for the commit, so a purchase
        // that isn't stored counts for neither.
        how.record = [price, title = Data().Title, tab = weekly ? ShopTabEnum::Weekly : ShopTabEnum::Monthly] {
            DBComponent::AfterCommit([=] {
                Did(Deed::DailyShop);
                ShopController::shop_action_buy(ShopEnum::MysteryShop, tab, title, price);
            });
        };
        return how;
    }
    // Only opens the dialog; BuyDailyShopBag does the buying once the player agrees. The callback
    // carries its own bag and the same `how` from which the price was worked out, so a redraw in
    // between changes neither.
    void Confirm() const {
        How how = HowToBuy();
        how.popUp = false;                              // the dialog shows what came
        const bool isOne = Data().Rewards.size() == 1;  // shown large
        OpenUIForm(isOne ? EnumUIForm::ConfirmPurchaseDailyShop : EnumUIForm::ConfirmPurchaseDailyShopNew,
                   ExchangeOffer{.Bag = Data().Rewards,
                                 .Voucher = EnumMaterial::gem,
                                 .Price = GiftBagController::CostOf(Data(), how),
                                 .Short = [] { DailyShopPage::LeaveFor("diamonds"); },
                                 .Exchange = [bag = Data(), how](int) { return BuyDailyShopBag(bag, how); }});
    }
};
REGISTER_ITEM(DailyShopBag);

}  // namespace
}  // namespace kelvrax
