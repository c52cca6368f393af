// An offer of the daily shop: gold or gems buy it once.
#include "commerce/shop/DailyShopPage.h"
#include "data/EnumMaterial.h"
#include "data/player/analytics/AppMetricaDataManager.h"
#include "data/player/analytics/ReportText.h"
#include "data/player/analytics/ShopController.h"
#include "data/player/boosts/Privileges.h"
#include "data/player/rewards/Grant.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/store/StoreService.h"
#include "data/player/tasks/Deeds.h"
#include "framework/text/NumberUtil.h"
#include "ui/PriceButton.h"
#include "ui/dialogs/ExchangeConfirm.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {
namespace {

using Bought = std::optional<std::vector<RewardsDto>>;

// Runs once the dialog is confirmed. Both parameters are copies, so they stay valid while the
// coroutine waits for the payment, even if the row that began it is gone by then. Nullopt means
// that nothing was exchanged.
Task<Bought> BuyOffer(DailyShopItemDto offer, int price) {
    StoreService::GetDailyShopRewardsDtoData();  // midnight may just have passed
    // Asked before any payment, so an offer that is already recorded as bought costs nothing more.
    if (StoreService::IsBought(offer.StoreId)) {
        ShowTip("You've already purchased this item.");
        co_return std::nullopt;
    }
    // Whatever isn't "GOLD" is paid in gems. IsForGold makes the same test, and the two have to
    // agree, or the button would show one currency and the wallet take the other.
    const int coin = offer.CurrencyType == "GOLD" ? EnumMaterial::gold : EnumMaterial::gem;
    const std::string name = AppMetricaDataManager::getPropNameStr(StoreService::ToReward(offer).Id());
    const AppMetricaDataDto from{"claim", "home_window", "daily_shop", name.empty() ? offer.ItemName : name,
                                 "material"};
    auto paid = co_await Wallet::Pay(coin, price, from);
    if (!paid) {
        ShowNoAnswer("Network Anomaly");
        co_return std::nullopt;
    }
    // The grant takes the payment over, so paid must not be used below. For StoreId 7 the code is
    // built from "mystery.shop.daily.7".
    Grant grant(std::move(paid), RewardUtil::GetUniqCode("mystery.shop.daily." + std::to_string(offer.StoreId)));
    grant.Add({StoreService::ToReward(offer)});
    // Captured by reference: Commit has to run in this function, while offer is alive.
    grant.With([&] { StoreService::SetDailyShopCliamRecord(offer.StoreId); });
    std::vector<RewardsDto> given = grant.Commit();
    Did(Deed::DailyShop);
    DailyShopPage::Report("buy", ReportText::Name(offer.ItemName), offer.CurrencyType == "GOLD" ? "soft" : "hard");
    ShopController::shop_action_buy(ShopEnum::MysteryShop, ShopTabEnum::Daily, offer.ItemName, offer.CurrencyType,
                                    price);
    // Even an empty vector would count as an exchange here, because the optional then holds a
    // value.
    co_return std::move(given);
}

// One row for either currency: it has a button for each, fills both and lets ShowState pick the
// one to be seen.
class DailyShopItem final : public ItemView<DailyShopItemDto> {
    UI_NODE(List<RewardsDto>, itemObjTF);
    UI_NODE(PriceButton, getCoinbtn);
    UI_NODE(Label, getCoinCountTmp);
    UI_NODE(PriceButton, getZsbtn);
    UI_NODE(Label, getZsCountTmp);
    UI_NODE(Node, soldOutBtn);

    void OnInit() override {
        for (PriceButton* button : {&getCoinbtn, &getZsbtn}) Click(*button, [this] { Confirm(); });
    }
    void OnShow() override {
        itemObjTF.Show(std::vector{StoreService::ToReward(Data())});
        for (Label* label : {&getCoinCountTmp, &getZsCountTmp}) label->SetText(NumberUtil::Short(Price()));
        getCoinbtn.Need(EnumMaterial::gold, Price());
        getZsbtn.Need(EnumMaterial::gem, Price());
        ShowState();
    }
    // Exactly one of the three nodes is active: an unsold GOLD offer shows getCoinbtn, any other
    // unsold one getZsbtn, and a bought one just soldOutBtn.
    void ShowState() {
        const bool bought = StoreService::IsBought(Data().StoreId);
        getCoinbtn.GetNode().SetActive(!bought && IsForGold());
        getZsbtn.GetNode().SetActive(!bought && !IsForGold());
        soldOutBtn.SetActive(bought);
    }
    bool IsForGold() const { return Data().CurrencyType == "GOLD"; }
    int Price() const {
        const double discount = PrivilegeControl::GetDiscount(PrivilegeType::DailyShopDiscount);
        // The discount is a factor, not a part to take off: 1 leaves the price as it is. In the
        // default rounding mode halves go to the even neighbour, so 25 * 0.5 = 12.5 costs 12.
        return static_cast<int>(std::nearbyint(Data().CurrentPrice * discount));
    }
    // The price on the button is what is paid, whatever happens to the discount meanwhile.
    void Confirm() {
        ExchangeOffer offer{.Goods = StoreService::ToReward(Data()),
                            .Voucher = IsForGold() ? EnumMaterial::gold : EnumMaterial::gem,
                            .Price = Price(),
                            .Exchange = [goods = Data(), price = Price()](int) { return BuyOffer(goods, price); },
                            .Exchanged =
                                [item = Ref<DailyShopItem>(this)] {
                                    // The row may be gone when the exchange ends, so the Ref is
                                    // tested before use.
                                    if (item) item->ShowState();
                                }};
        // A gold offer keeps the default for Short; only gem offers lead to the shop's gems.
        if (!IsForGold()) offer.Short = [] { DailyShopPage::LeaveFor("diamonds"); };
        OpenUIForm(EnumUIForm::ConfirmPurchaseDailyShop, offer);
    }
};
REGISTER_ITEM(DailyShopItem);

}  // namespace
}  // namespace kelvrax
