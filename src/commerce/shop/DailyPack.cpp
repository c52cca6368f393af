// The daily packs that the store sells by itself: each once a day, one of them for an advert.
#include "data/player/analytics/ReportText.h"
#include "data/player/daily/DailyGifts.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/profile/WatchedAds.h"
#include "data/player/rewards/Grant.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/store/OrderDataManager.h"
#include "data/tables/store/DataSettingDailyPack.h"
#include "data/tables/store/DataStore.h"
#include "engine/app/Events.h"
#include "framework/AppMetricaUtility.h"
#include "framework/CrossDayComponent.h"
#include "framework/events/ShopEvents.h"
#include "home/tabs/HomeBottomTab.h"
#include "store/AppLovinUtility.h"
#include "store/DeliverGoodsUtility.h"
#include "store/MyIAPManager.h"
#include "ui/Form.h"
#include "ui/ItemView.h"
#include "ui/dialogs/UITip.h"
#include "ui/rewards/ShowRewards.h"
#include "ui/time/EndTimes.h"

namespace kelvrax {
namespace {

// A store id without an entry in the table gives an empty list, not an error.
std::vector<RewardsDto> GoodsOfPack(int storeId) {
    const std::string* goods = GetData<DataSettingDailyPack>().GetReward(storeId);
    return goods ? RewardUtil::Read(*goods, false) : std::vector<RewardsDto>();
}

void ReportDailyPack(const char* action, const std::vector<RewardsDto>& goods = {}) {
    constexpr std::int64_t Day = 86'400;
    const auto now = static_cast<std::int64_t>(ServerTimeComponent::GetServerTimeTotalSeconds());
    // The seconds left until the server's clock reaches the next multiple of a day: 80,000 s into
    // the day leave 6,400. At the very start of a day it is the full 86,400, never 0.
    ReportEvent("daily_pack", {{"action", action},
                               {"purch_items", MaterialDataManager::GetRewardStr(goods)},
                               {"refresh_time", Day - now % Day}});
}

// `code` tells the server which one it is: each comes once.
void GiveDailyPack(const StoreData& row, const std::string& code, const char* action, const char* reported) {
    const std::string id = std::to_string(row.Id);
    Grant grant({.Action = action,
                 .Screen = "home_window",
                 .Source = "daily_pack",
                 .ItemId = ReportText::Name(row.Name),
                 .Type = "material"},
                code);
    grant.Add(GoodsOfPack(row.Id));
    // No field needs a change: IsClaimed only asks whether there is an entry under this id. It
    // goes with the grant, so that the goods and the mark that they were taken belong together.
    grant.With([&] { ClaimedDailyPacks::Change(id, [](DailyPackDto&) {}); });
    // Commit runs while the callback is being built, so the goods are granted before AfterCommit
    // is even called. The callback has its own copies of the id and the goods because `row` may be
    // gone by then; `reported` stays a bare pointer and has to be a literal.
    DBComponent::AfterCommit([id, reported, storeId = row.Id, given = grant.Commit()] {
        Fire(RefreshDailyPackItemEventArgs{id});
        ShowRewards(given);
        ReportDailyPack(reported, GoodsOfPack(storeId));
    });
}

// The code is made from the order, so delivering the same order again repeats the code, while two
// orders never share one.
void SellDailyPack(const PaidGoods& goods) {
    GiveDailyPack(goods.row, "DailyPack." + goods.orderId, "buy", "buy");
}
void ReturnDailyPack(const PaidGoods& goods) {  // today's can be bought again
    const std::int64_t bought = OrderDataManager::GetOrderRecord(goods.orderId)->RechargeTime;
    // An entry of today says nothing about an older order. If a pack bought yesterday at 23:50 is
    // returned today at 00:10, today's entry must stay, or the pack could be had twice today.
    if (DateTimeUtility::FromUnixTimeSeconds(bought) < ServerTimeComponent::GetServerDate()) return;
    Records<&DailyPackDto::ReviceRecord>::Remove(std::to_string(goods.row.Id));
    // Without an id the event concerns all the packs that are on show, see OnShow.
    DBComponent::AfterCommit([] { Fire(RefreshDailyPackItemEventArgs{}); });
}
REGISTER_GOODS(DailyPack, SellDailyPack, ReturnDailyPack);

class DailyPackStoreItem final : public ItemView<const StoreData*> {
    UI_NODE(List<RewardsDto>, rewardParent);
    UI_NODE(Button, btnBuy);
    UI_NODE(Button, btnAd);
    UI_NODE(Label, text_price);

    void OnInit() override {
        Click(btnAd, &DailyPackStoreItem::WatchAdvert);
        Click(btnBuy, [this] {
            if (!IsGone()) MyIAPManager::Purchase(Data()->ProductId);
        });
    }
    void OnShow() override {
        rewardParent.Show(GoodsOfPack(Data()->Id));
        // The price stays empty for a free pack, and also as long as the store knows no such
        // product.
        const IAPSkuItem* product = IsFree() ? nullptr : MyIAPManager::GetProduct(Data()->ProductId);
        text_price.SetText(product ? product->formatPrice : "");
        Refresh();
        On<RefreshDailyPackItemEventArgs>([this](const RefreshDailyPackItemEventArgs& changed) {
            if (changed.refreshId.empty() || changed.refreshId == std::to_string(Data()->Id)) Refresh();
        });
        On<NewDayEventArgs>([this](const auto&) { Refresh(); });
    }

    bool IsFree() const { return Data()->CurrentPrice() == 0; }
    bool IsClaimed() const { return ClaimedDailyPacks::Has(std::to_string(Data()->Id)); }
    // Because it shows a tip, this is for the player's own taps; Refresh asks IsClaimed instead.
    bool IsGone() const {  // and says so
        if (IsClaimed()) ShowTip("Reward has been claimed!");
        return IsClaimed();
    }

    void Refresh() {
        // Four states come out of these two. Free and open shows the advert button on the normal
        // background, free and claimed the grey one with the finished mark. A paid pack keeps the
        // normal background and changes its buy button for the sold-out mark.
        const bool claimed = IsClaimed(), free = IsFree();
        const auto show = [this](const char* id, bool shown) { Bind<Node>(id).SetActive(shown); };
        for (const char* id : {"object_light", "object_tishi", "btnAd"}) show(id, free && !claimed);
        for (const char* id : {"object_finsh", "bgGrey"}) show(id, free && claimed);
        show("bg", !free || !claimed);
        show("btnBuy", !free && !claimed);
        show("object_soldout", !free && claimed);
        show("object_value", !free);
        show("AdTicketUI", MaterialDataManager::HasAdTicketMaterial());
        show("adToken", MemebrWatchAdService::CanReviceAdToken());
    }

    Task<> WatchAdvert() {
        // Asked before the advert, so that nobody watches one for nothing, and again after it,
        // because the pack may have been claimed while it ran.
        if (IsGone()) co_return;
        const AppMetricaDataDto from{.Screen = "home_window", .Source = "daily_pack", .ItemId = Data()->Name};
        const MaxAdRewardDto earned = co_await AppLovinUtility::PlayRewardAds("DailyPack", from);
        if (!earned || IsGone()) co_return;
        // Players who have adverts removed get the reward without one, so the grant is booked as
        // "get" and not as "ad". The daily pack's own report says "watch_ad" for both.
        const bool needsNone = earned.SuccessType == MaxAdRewardSuccessType::RemoveAds;
        GiveDailyPack(*Data(), RewardUtil::GetUniqCode(fmt::format("DailyPack.{}", Data()->Id)),
                      needsNone ? "get" : "ad", "watch_ad");
    }
};
REGISTER_ITEM(DailyPackStoreItem);

class DailyPackStore final : public Form<> {
    UI_NODE(List<const StoreData*>, content);
    UI_NODE(DailyPackTime, time);

    void OnOpen() override {
        content.Show(GetData<DataStore>().getDailyPackData());
        ReportDailyPack("open");
    }
    void OnClose() override { HomeBottomTab::CheckNextPop("DailyPack"); }
};
REGISTER_FORM(DailyPackStore);

}  // namespace
}  // namespace kelvrax
