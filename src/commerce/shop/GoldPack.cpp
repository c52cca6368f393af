// Gold for gems: what the player earns within some hours.
#include "commerce/shop/GoodsPicture.h"
#include "data/EnumMaterial.h"
#include "data/player/analytics/ReportText.h"
#include "data/player/analytics/ShopController.h"
#include "data/player/rewards/Grant.h"
#include "data/player/rewards/HourCoinController.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/store/Goods.h"
#include "data/tables/assets/DataItem.h"
#include "data/tables/store/DataStore.h"
#include "engine/app/Layouts.h"
#include "framework/ServerTimeComponent.h"
#include "framework/events/ShopEvents.h"
#include "framework/text/NumberUtil.h"
#include "ui/PriceButton.h"
#include "ui/dialogs/ExchangeConfirm.h"
#include "ui/dialogs/TellMissing.h"

namespace kelvrax {
namespace {

using Rewards = std::vector<RewardsDto>;

// What was shown is what the player gets, also when a new world has made an hour worth more meanwhile.
Task<std::optional<Rewards>> BuyGold(const StoreData* row, std::int64_t coins) {
    // Cut to whole gems by the same cast as in OnShow and Confirm, so the price shown, offered and
    // paid agree.
    const auto price = static_cast<int>(row->CurrentPrice());
    const AppMetricaDataDto from{"buy", "shop_window", "gold", ReportText::Name(row->Name), "material"};
    auto paid = co_await Wallet::Pay(EnumMaterial::gem, price, from);
    if (!paid) {
        // The failed payment is handed on, as it tells what went wrong.
        TellUnpaid(paid);
        co_return std::nullopt;
    }
    Grant grant(std::move(paid));
    grant.Add(EnumMaterial::gold, coins);
    // Captured by value: the row's pointer, the coins and the price are copied into the closure.
    grant.With([=] {
        MemberGemConverGoldRecord record;
        record.StoreId = row->Id;
        // The record's field has 32 bits, so larger amounts are capped there: 3,000,000,000 coins
        // are recorded as 2,147,483,647. The grant above still gives them all.
        record.Coins = static_cast<std::int32_t>(std::min<std::int64_t>(coins, INT32_MAX));
        record.Gems = price;
        record.RechargeTime = ServerTimeComponent::GetServerTimeStr();
        Collection<MemberGemConverGoldRecord>::Add(record);
    });
    Rewards given = grant.Commit();
    // Fired after the commit, so rows that redraw themselves find the purchase already stored.
    Fire(RefreshShopItemEventArgs{row->ScriptName});
    ShopController::shop_action_buy(ShopEnum::MainShop, ShopTabEnum::Recharge, row->Name, "ZS", price);
    co_return std::move(given);
}

// A row that computes its gold whenever it is asked. Nothing is kept between showing and buying
// but what Confirm passes on.
class GoldPack final : public ItemView<const StoreData*> {
    UI_NODE(Label, countNum);
    UI_NODE(PriceButton, btnCoin);
    UI_NODE(Label, price);

    void OnInit() override {
        Click(btnCoin, [this] { Confirm(); });
    }
    void OnShow() override {
        ShowGoodsPicture(GetNode(), *Data());
        const auto gems = static_cast<int>(Data()->CurrentPrice());
        price.SetText(std::to_string(gems));
        btnCoin.Need(EnumMaterial::gem, gems);
        countNum.SetText("x" + NumberUtil::Short(static_cast<double>(Coins())));
        // The label is optional: a layout without "hours" is shown all the same.
        if (Label* hours = Find<Label>("hours")) hours->SetText(Hours());
    }
    std::int64_t Coins() const { return HourCoinController::getHourCoinCountByItemId(Data()->ItemId()); }
    // The text depends on the ItemId alone. An id that isn't in the table gives an empty text and
    // no error.
    std::string Hours() const {
        static const std::map<int, std::string> hours{{EnumMaterial::HourCoin3h, "3h"},
                                                      {EnumMaterial::HourCoin10h, "10h"},
                                                      {EnumMaterial::HourCoin30h, "30h"},
                                                      {EnumMaterial::HourCoin100h, "100h"}};
        const auto found = hours.find(Data()->ItemId());
        return found == hours.end() ? "" : found->second;
    }
    void Confirm() const {
        // Worked out once for both the dialog and the purchase. A second call could give another
        // amount, since an hour's worth may change in between.
        const std::int64_t coins = Coins();
        const ExchangeOffer offer{.Goods = RewardUtil::GetMaterialReward(EnumMaterial::gold, coins),
                                  .Voucher = EnumMaterial::gem,
                                  .Price = static_cast<int>(Data()->CurrentPrice()),
                                  .Exchange = [row = Data(), coins](int) { return BuyGold(row, coins); }};
        // The row names its own dialog as a number in text: "12" opens form 12. A text that
        // doesn't begin with a number gives 0.
        OpenUIForm(static_cast<EnumUIForm>(std::atoi(Data()->ConfirmAssetId.c_str())), offer);
    }
};
REGISTER_ITEM(GoldPack);

}  // namespace
}  // namespace kelvrax
