/*
 * Shows the shop's free gold and gems and hands them out. Diamond1 and Gold1 only supply a Kind
 * and an amount; the rest is shared in FreeGoods. Showing a row, and the events it listens to,
 * lead to Refresh, which works out the whole look from the first-time flag, the claim and the
 * advert. A click goes through OnClickFree to Give, which stores the new state with the grant and
 * only then fires the event that redraws the row.
 */
#include "commerce/shop/FreeGoods.h"

#include "data/EnumMaterial.h"
#include "data/player/Dots.h"
#include "data/player/analytics/ShopController.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/profile/WatchedAds.h"
#include "data/player/rewards/Grant.h"
#include "data/player/rewards/HourCoinController.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/store/Goods.h"
#include "engine/app/Events.h"
#include "framework/events/CountEvents.h"
#include "framework/events/ShopEvents.h"
#include "framework/text/NumberUtil.h"
#include "store/AppLovinUtility.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {
namespace {

// The pointer to a member lets gems and gold share this. The first-time flag only lifts the need
// for an advert; some row must be ready all the same. Rows with a RefreshTime of 0 are passed over
// before their claim is asked.
bool HasFree(const DataStore::List& rows, std::int32_t MemberInfoDto::*first) {
    if (MemberInfo::Get().*first != 1 && !AppLovinUtility::IsRewardReady()) return false;
    return std::ranges::any_of(
        rows, [](const StoreData* row) { return row->RefreshTime > 0 && FreeClaim::Of(*row).Ready(); });
}
const Dot freeGoods("shop.recharge", [] {
    return HasFree(GetData<DataStore>().getGemData(), &MemberInfoDto::StoreDiamondFirstFreeGet) ||
           HasFree(GetData<DataStore>().getGoldData(), &MemberInfoDto::StoreGoldFirstFreeGet);
});

class Diamond1 final : public FreeGoods {
public:
    Diamond1()
        : FreeGoods({.material = EnumMaterial::gem,
                     .first = &MemberInfoDto::StoreDiamondFirstFreeGet,
                     .advert = "ShopGems",
                     .name = "hard",
                     .source = "gems"}) {}

private:
    std::int64_t Amount() const override { return Data()->Num(); }
};
REGISTER_ITEM(Diamond1);

// At least half an hour's income.
class Gold1 final : public FreeGoods {
public:
    Gold1()
        : FreeGoods({.material = EnumMaterial::gold,
                     .first = &MemberInfoDto::StoreGoldFirstFreeGet,
                     .advert = "ShopGold",
                     .name = "soft",
                     .source = "gold"}) {}

private:
    std::int64_t Amount() const override {
        // The larger id is taken, not the larger amount: an ItemId below HourCoin30m is replaced
        // by it. The plus makes the constant a plain int value, as std::max takes both arguments
        // by reference and wants one type.
        return HourCoinController::getHourCoinCountByItemId(std::max(Data()->ItemId(), +EnumMaterial::HourCoin30m));
    }
};
REGISTER_ITEM(Gold1);

}  // namespace

void FreeGoods::OnInit() {
    Click(btnFree, &FreeGoods::OnClickFree);
}

void FreeGoods::OnShow() {
    Refresh();
    On<RefreshShopItemEventArgs>([this](const RefreshShopItemEventArgs& goods) {
        // An empty scriptName is meant for every row, any other only for the row that bears it.
        if (goods.scriptName.empty() || goods.scriptName == Data()->ScriptName) Refresh();
    });
    On<AdTicketEventArgs>([this](const auto&) { Refresh(); });
}

void FreeGoods::Refresh() {
    // Due means that the waiting is over, ready that the button can be pressed. A due row without
    // an advert stays visible but grey.
    const bool first = IsFirst(), due = first || Claim().Ready();
    const bool ready = first || AppLovinUtility::IsRewardReady();
    count.SetText("x" + NumberUtil::Short(static_cast<double>(Amount())));
    btnFree.GetNode().Parent()->SetActive(due);
    btnFree.SetInteractable(ready);
    video.SetActive(!first);
    objGray.SetActive(!ready);
    _objAdTicket.SetActive(!first && MaterialDataManager::HasAdTicketMaterial());
    _objAdToken.SetActive(!first && MemebrWatchAdService::CanReviceAdToken());
    homeIconTips.SetActive(due && ready);
    objTime.SetActive(!due);
    if (due) return;
    const auto isThereAgain = [this] {
        Refresh();
        Fire(DotsChanged{});
        return true;
    };
    // Reached only while waiting. At the end Refresh swaps the countdown for the button, and the
    // dots are told to look again.
    tmpTime.SetEndAt(Claim().ReadyAt(), isThereAgain, TimerWrapper::ClockFormat);
}

Task<> FreeGoods::OnClickFree() {
    // Read once, before the advert, and handed on, so Give books the same kind of claim that the
    // click began.
    const bool first = IsFirst();
    std::string price = "free";
    if (!first) {
        const AppMetricaDataDto from{.Screen = "shop_window", .Source = kind_.source, .ItemId = kind_.name + "_ad"};
        const MaxAdRewardDto earned = co_await AppLovinUtility::PlayRewardAds(kind_.advert, from);
        if (!earned) co_return;
        // A player whose adverts are removed gets the goods as "free", although this isn't the
        // first time.
        if (earned.SuccessType != MaxAdRewardSuccessType::RemoveAds) price = "ad";
    }
    Give(first, price);
}

void FreeGoods::Give(bool first, const std::string& price) const {
    const std::string& name = Data()->ScriptName;
    Grant grant({.Action = "buy",
                 .Screen = "shop_window",
                 .Source = kind_.source,
                 .ItemId = kind_.name + "_" + price,
                 .Type = "material"},
                RewardUtil::GetUniqCode(name + ".Free"));
    grant.Add(kind_.material, Amount());
    // The two ways leave different marks: the first clears the flag and the row's time without a
    // Take, the later ones go through the claim and start the wait.
    grant.With([this, first] {
        if (!first) return Claim().Take();
        MemberInfo::Change([this](MemberInfoDto& member) { member.*kind_.first = 0; });
        Goods::Change(Data()->ItemId(), [](GoodsDto& goods) { goods.FreeGetTime.clear(); });  // the next one is there
    });
    ShowRewards(grant.Commit());
    // After Commit, because the rows that hear this read the flag and the claim anew.
    Fire(RefreshShopItemEventArgs{name});
    // Gold goes by first and not by price: a later claim without adverts is reported as "gold_ad"
    // with the price "free".
    const char* item = kind_.material == EnumMaterial::gem ? "daily_gifts" : first ? "gold_free" : "gold_ad";
    ShopController::shop_action_buy(ShopEnum::MainShop, ShopTabEnum::Recharge, item, price);
}

}  // namespace kelvrax
