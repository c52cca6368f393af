/*
 * Keeps one stored record of the current or last offer and derives from it whether one runs, when
 * it ends and what it sells. The home icon's handler begins an offer on unlocking, and clears its
 * status once the two hours are over. A paid order is granted together with the purchase count,
 * and the player sees the rewards after the commit. The start time and product stay stored after
 * the end, since the rest and the next choice are read from them.
 */
#include "commerce/offers/SpecialOffer.h"

#include "commerce/offers/IntelligentOfferController.h"
#include "data/player/Value.h"
#include "data/player/analytics/ReportText.h"
#include "data/player/rewards/Grant.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/store/OrderDataManager.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/tables/catalogue/DataMaterials.h"
#include "engine/app/Events.h"
#include "framework/ServerTimeComponent.h"
#include "framework/events/HomeIconEvents.h"
#include "framework/events/PurchaseEvents.h"
#include "store/DeliverGoodsUtility.h"
#include "ui/OpenUIForm.h"
#include "ui/home/HomeIconButton.h"
#include "ui/home/SpecialUnlockHandler.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {
namespace {

struct SpecialOffersInfoDto {
    std::string LastPushTime, LastBuyTime;  // by the server's clock
    std::string ProductId;
    std::int32_t CurrentStatus = 0;  // 1: it is on
    std::int32_t BuyNum = 0;
    FIELDS(LastPushTime, LastBuyTime, ProductId, CurrentStatus, BuyNum)
};
const Value<SpecialOffersInfoDto> Stored{"special.offers"};

DateTime BeganAt() {
    DateTime begin{};
    DateTimeUtility::TryParse(Stored.Get().LastPushTime, begin);
    return begin <= ServerTimeComponent::GetServerTime()
               ? begin
               : DateTime();  // by a clock that was ahead: it keeps no other away
}

// Half of them is for those who have bought before.
const StoreData& NextGoods() {
    DataStore::List goods;
    for (const StoreData& row : GetData<DataStore>().GetAllData())
        if (row.Type == "SpecialOffers") goods.push_back(&row);
    std::ranges::stable_sort(goods, {}, &StoreData::CurrentPriceCNS);
    // By price, the cheaper half goes to who has no order yet. Eight goods split four and four,
    // seven split three and four; with fewer than two the cheaper half would have no front to
    // return.
    const auto half = goods.begin() + std::ssize(goods) / 2;
    const DataStore::List mine =
        OrderDataManager::GetLast() ? DataStore::List(half, goods.end()) : DataStore::List(goods.begin(), half);
    // After the last of its half it begins again with the first. It does the same when the stored
    // product is not in this half, as when a first order moves the player from the cheaper goods
    // to the others.
    const auto last = std::ranges::find(mine, Stored.Get().ProductId, &StoreData::ProductId);
    return last == mine.end() || last + 1 == mine.end() ? *mine.front() : **(last + 1);
}

// The town is the last of what they help with.
bool IsTimeForAnother() {
    constexpr std::chrono::days Rest(3);
    // The rest counts from the start of the last offer, not from its end: one that began on Monday
    // at noon is over at two, and the next can come on Thursday at noon.
    return !SpecialOffer::IsOn() && ServerTimeComponent::GetServerTime() - BeganAt() >= Rest &&
           MemberDataManager::IsUnlocked("Slime Village") && IntelligentOfferController::GetActiveOffers().empty() &&
           IntelligentOfferController::GetLockActiveOffers().empty();
}

void BeginSpecialOffer() {
    Stored.Change([](SpecialOffersInfoDto& offer) {
        // NextGoods looks for the stored ProductId to find the one after it, so it has to run
        // before that is overwritten.
        offer.ProductId = NextGoods().ProductId;
        offer.LastPushTime = ServerTimeComponent::GetServerTimeStr();
        offer.CurrentStatus = 1;
    });
    IntelligentOfferApi::UploadSpecialOffersPushNum.Send({});
}

std::vector<HomeIconData> SpecialOfferIcon() {
    HomeIconData icon;
    icon.type = "SpecialOffer";
    icon.index = 1000;
    icon.title = "Home/Limited Offer";
    icon.image = "module.Offer";
    icon.formId = static_cast<int>(EnumUIForm::LimitedOffer);
    return {icon};
}
std::vector<HomeIconData> ShownSpecialOffer() {
    return SpecialOffer::IsOn() ? SpecialOfferIcon() : std::vector<HomeIconData>();
}
std::vector<HomeIconData> NewSpecialOffer() {
    return IsTimeForAnother() ? SpecialOfferIcon() : std::vector<HomeIconData>();
}
const bool specialOfferIcon =
    engine::Registry<HomeIconSource>::Add("special offers", {ShownSpecialOffer, NewSpecialOffer});

class SpecialOfferUnlockHandler final : public SpecialUnlockHandler {
    void HandleUnlock() override { BeginSpecialOffer(); }
    void Renew() override {
        // Without the check of the status, each renewal after the end would store and refresh the
        // icons again.
        if (Stored.Get().CurrentStatus == 1 && !SpecialOffer::IsOn()) SpecialOffer::End();
    }
    bool IsShown() override { return SpecialOffer::IsOn(); }
    void Refresh(HomeIconButton& icon) override { icon.SetEndTime(SpecialOffer::EndsAt()); }
};
REGISTER_HOME_ICON(SpecialOfferUnlockHandler, "SpecialOffer", 0);

void CountPurchase(int count) {
    Stored.Change([=](SpecialOffersInfoDto& offer) {
        // An order taken back counts down, but not below 0, and leaves the time of the last
        // purchase as it was.
        offer.BuyNum = std::max(offer.BuyNum + count, 0);
        if (count > 0) offer.LastBuyTime = ServerTimeComponent::GetServerTimeStr();
    });
}
void GiveSpecialOffer(const PaidGoods& goods) {
    Grant grant({.Action = "buy",
                 .Screen = "home_window",
                 .Source = "special_offers",
                 .ItemId = ReportText::Name(goods.row.Name),
                 .Type = "material"},
                "special.offers." + goods.orderId);
    // The rewards come from the row that was paid for, not from Goods(), which may have moved on
    // before the order is delivered.
    grant.Add(SpecialOffer::RewardsOf(goods.row));
    grant.With([] { CountPurchase(1); });
    DBComponent::AfterCommit([rewards = grant.Commit()] {
        ShowRewards(rewards);
        Fire(CloseSpecialOffersEventArgs{});
    });
}
void TakeSpecialOffer(const PaidGoods&) {
    CountPurchase(-1);
}
REGISTER_GOODS(SpecialOffers, GiveSpecialOffer, TakeSpecialOffer);

}  // namespace

std::int64_t SpecialOffer::EndsAt() {
    return (BeganAt() + std::chrono::hours(2)).time_since_epoch().count();
}
bool SpecialOffer::IsOn() {
    const DateTime now = ServerTimeComponent::GetServerTime();
    // The end itself no longer counts: begun at 10:00, it is on at 11:59:59 and off at 12:00.
    return Stored.Get().CurrentStatus == 1 && now >= BeganAt() && now.time_since_epoch().count() < EndsAt();
}
const StoreData& SpecialOffer::Goods() {
    return *GetData<DataStore>().GetDataByProductId(Stored.Get().ProductId);
}
std::vector<RewardsDto> SpecialOffer::RewardsOf(const StoreData& goods) {
    return RewardUtil::Read(GetData<DataMaterials>().GetMaterial(goods.ItemId())->Child);
}
void SpecialOffer::End() {
    Stored.Change([](SpecialOffersInfoDto& offer) { offer.CurrentStatus = 0; });
    Fire(RefreshHomeModelIconsEventArg{HomeIconGroupEnum::SpecialOffer});
}

}  // namespace kelvrax
