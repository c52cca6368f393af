// The royal institute exchanges the tokens that adverts bring. Some goods come again each day or week, some are there
// once, and a boost is sold again when it has run out.
#include "data/player/GameInfo.h"
#include "data/player/analytics/ReportText.h"
#include "data/player/boosts/Boosts.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/profile/MemberService.h"
#include "data/player/profile/WatchedAds.h"
#include "data/player/store/TownStores.h"
#include "data/player/tasks/Deeds.h"
#include "data/player/town/RoyallyStoreController.h"
#include "data/player/town/SlimeTownService.h"
#include "data/tables/catalogue/DataMaterials.h"
#include "engine/draw/Bar.h"
#include "engine/motion/Tween.h"
#include "framework/CrossDayComponent.h"
#include "framework/ServerTimeComponent.h"
#include "framework/storage/StoreNowOrLater.h"
#include "framework/text/StringUtility.h"
#include "store/TownGoods.h"
#include "ui/dialogs/UITip.h"
#include "ui/rewards/MaterialCounter.h"
#include "ui/time/TimerWrapper.h"

namespace kelvrax {
namespace {

using Store = RoyallyStoreController;

// Why a good can't be exchanged now, and until when.
struct Hindrance {
    // Points to a string literal, so it may be kept after the struct itself is gone, as
    // ExchangeTokens does.
    const char* reason = nullptr;  // none: nothing stands in its way
    std::int64_t until = 0;        // Unix ms; 0: for good, or as long as the day lasts
};

// Or something better.
bool HasForGood(int material) {
    constexpr int ShiningStar = 157;
    const GameInfoDto& game = GameInfo::Get();
    const bool hasCard = MemberDataManager::GetAdventurePrivilegeCardRemoveAdsGoods();  // brings speed, too
    // The card counts as 5x, and so does either of the two 5x goods.
    const bool has5x = hasCard || game.HaveSlimeTown5xSpeedGoods || game.HaveGameplay5xSpeedGoods;
    switch (material) {
        case EnumMaterial::AdTicket:
            return hasCard || game.HaveRemoveAdsGoods;
        case EnumMaterial::AdAvatar:
            return MemberService::IsAvatarUnlocked(ShiningStar);
        case EnumMaterial::X3Speed:
            // A higher speed covers the lower one: whoever owns 5x has no use for 3x, but owning
            // 3x doesn't close the 5x goods.
            return has5x || game.HaveSlimeTown3xSpeedGoods;
        case EnumMaterial::X5Speed:
        // The one-day boost is closed as well once 5x is owned for good.
        case EnumMaterial::X5SpeedOneDay:
            return has5x;
        default:
            return false;
    }
}

// Gives 0 for a material that isn't a boost, which callers read as a time long past.
std::int64_t BoostEndsAt(int material) {  // Unix seconds
    const GameInfoDto& game = GameInfo::Get();
    return material == EnumMaterial::CoinGain       ? game.SlimeTownGoldBonus5Time
           : material == EnumMaterial::LeaveBoxGain ? game.SlimeTownLeaveBoxGain100Time
                                                    : 0;
}

// The first match wins: owned for good, then the weekly limit, the daily limit, and last a boost
// still running. The sources count in seconds and until is in milliseconds, hence the factor at
// each return.
Hindrance HindranceOf(const DRSlimeTownStore& row) {
    constexpr std::int64_t Second = 1000;
    const bool isBoost = row.MaterialId == EnumMaterial::CoinGain || row.MaterialId == EnumMaterial::LeaveBoxGain;
    // Leaves until at 0, so the good shows as sold out without a clock.
    if (HasForGood(row.MaterialId)) return {"Purchase limit reached."};
    if (Store::IsWeeklyPurchaseLimitReached(row))
        return {"Please wait for weekly purchase limit refresh.", Store::GetWeeklyLimitRefreshTime() * Second};
    if (Store::IsDailyPurchaseLimitReached(row)) {
        // The present time plus the seconds left of the day: at 1000000 with 3600 left, the day
        // ends at 1003600, which is returned as 1003600000 ms. Only boosts get this clock; other
        // goods show as sold out for the day.
        const std::int64_t tomorrow = SlimeTownService::Now() + ServerTimeComponent::GetTimeLeft();
        return {"Purchase limit reached.", isBoost ? tomorrow * Second : 0};
    }
    // A boost with a daily limit is held back by that limit alone and may be exchanged while it
    // still runs. Without such a limit it has to run out first.
    const std::int64_t boosted = row.MaxPurchNum > 0 ? 0 : BoostEndsAt(row.MaterialId);
    if (boosted > SlimeTownService::Now()) return {"Please wait for your experience time to end.", boosted * Second};
    return {};
}
// Leaves out a boost that is still running, unlike HindranceOf, so such a good keeps its place
// among those that can be had.
bool IsSoldOut(const DRSlimeTownStore& row) {
    return HasForGood(row.MaterialId) || Store::IsWeeklyPurchaseLimitReached(row) ||
           Store::IsDailyPurchaseLimitReached(row);
}

// Returns nullopt when nothing was exchanged. The row comes as a pointer and is used again after
// the wait, so it has to stay valid until the exchange is over.
Task<TownGoods::Goods> ExchangeTokens(const DRSlimeTownStore* row, int count) {
    // Checked again here, because a limit may have been reached or a boost started since the offer
    // was opened.
    if (const char* reason = HindranceOf(*row).reason) {
        ShowTip(reason);
        co_return std::nullopt;
    }
    const std::string code = fmt::format("town.s.shop.{}", row->MaterialId);
    // Handed to the exchange and not run here. It captures the row pointer and the count by value,
    // so it doesn't rely on this function's variables.
    const auto record = [row, count] {
        Store::UpdateRoyallyStoreExchange(*row, count);
        Collection<SnackShopRecord>::Add(TownGoods::Remember<SnackShopRecord>(*row));
    };
    auto given = co_await TownGoods::Exchange(row, count, code, record);
    // The report and the deed below are for completed exchanges only.
    if (!given) co_return std::nullopt;
    const MaterialsData* goods = GetData<DataMaterials>().GetMaterial(row->MaterialId);
    // The price is made a 64-bit whole number before it is multiplied: a price of 30 and a count
    // of 2 report 60.
    ReportEvent("village_tower_slimes_canteen", {{"value", static_cast<std::int64_t>(row->CurrentPrice) * count},
                                                 {"item_id", ReportText::Name(goods ? goods->Name : "")}});
    Did(Deed::SlimeShop, count);
    co_return std::move(given);
}

struct StorePropDetailDto {
    const DRSlimeTownStore* row = nullptr;
    std::function<void()> ConvertFinishedCallBack;
};

// One good with its price, its limit and three buttons, of which one shows at a time. It stores no
// state of its own; each refresh asks HindranceOf again.
class RotallnstituteStoreItem final : public ItemView<StorePropDetailDto> {
    UI_NODE(List<RewardsDto>, propItem);
    UI_NODE(Label, convertPrice);
    UI_NODE(Label, convertName);
    UI_NODE(Label, convertLimit);
    UI_NODE(Button, convertBtn);
    UI_NODE(Button, convertLeftBtn);
    UI_NODE(TimerWrapper, convertLeftTime);
    UI_NODE(Button, soldOutBtn);

    void OnInit() override {
        Click(convertBtn, [this] { OnConvertBtn(); });
        Click(convertLeftBtn, [this] { OnConvertLeft(); });
        // Takes the tap and does nothing, whereas convertLeftBtn tells the reason.
        Click(soldOutBtn, [] {});
    }
    void OnShow() override {
        propItem.Show(std::vector{TownGoods::Describe(Row()).Goods});
        convertName.SetTerm("Home/" + GetData<DataMaterials>().GetMaterial(Row().MaterialId)->Name);
        convertPrice.SetText(std::to_string(static_cast<int>(Row().CurrentPrice)));
        ReSetBtn();
        // An exchange or a reward elsewhere may change what the player owns, and with it the
        // button and the limit.
        On<MaterialChangedEventArgs>([this](const auto&) { ReSetBtn(); });
    }
    const DRSlimeTownStore& Row() const { return *Data().row; }

    // No reason shows the convert button, a reason with an end shows the button with the clock,
    // and a reason without an end shows sold out. It has to run again whenever the end is reached,
    // which the clock takes care of.
    void ReSetBtn() {
        const auto [reason, until] = HindranceOf(Row());
        convertBtn.GetNode().SetActive(!reason);
        convertLeftBtn.GetNode().SetActive(reason && until);
        soldOutBtn.GetNode().SetActive(reason && !until);
        RefreshLimitText();
        const auto isOver = [this] {
            ReSetBtn();
            return true;
        };
        // Without an end there is nothing to count down to, and the clock is left alone.
        if (until) convertLeftTime.SetEndAt(until, isOver);
    }
    void RefreshLimitText() {
        // If a row has both limits, the weekly one is shown.
        const bool isWeekly = Row().MaxWeeklyPurchNum > 0;
        const int most = isWeekly ? Row().MaxWeeklyPurchNum : Row().MaxPurchNum;
        // A good owned for good counts as used up even if it was never exchanged here: with a
        // limit of 1 the text reads 0 of 1.
        const int taken = HasForGood(Row().MaterialId) ? most : Store::GetRoyallyStoreExchangeNum(Row());
        // With 3 of 5 taken, 2 are left. If more were taken than the limit allows, it shows 0
        // instead of a negative number.
        const std::string left = std::to_string(std::max(most - taken, 0));
        // A weekly limit always comes again. A daily one does so unless the good is owned after
        // one exchange; that kind shows bare numbers such as (1/1).
        const bool comesAgain = most > 0 && (isWeekly || !IsOnce());
        // The key contains the placeholders itself, so they are filled in after the lookup;
        // otherwise the text wouldn't be found.
        std::string text =
            Texts::Get(isWeekly ? "Home/Weekly Limit(#num1#/#num2#)" : "Home/Daily Limit(#num1#/#num2#)");
        StringUtility::Replace(text, "#num1#", left);
        StringUtility::Replace(text, "#num2#", std::to_string(most));
        convertLimit.SetText(comesAgain ? text : most > 0 ? fmt::format("({}/{})", left, most) : "");
        // A good without any limit shows no text at all.
        convertLimit.GetNode().SetActive(most > 0);
    }
    bool IsOnce() const {
        const int material = Row().MaterialId;
        return material == EnumMaterial::AdAvatar || material == EnumMaterial::X3Speed ||
               material == EnumMaterial::X5Speed;
    }

    void OnConvertBtn() {
        ExchangeOffer offer = TownGoods::Describe(Row());
        // The detail form offers one at a time, whatever the limit would still allow.
        offer.Most = 1;
        // Captures the row and not this item, since the list may be rebuilt while the detail form
        // is open.
        offer.Exchange = [row = Data().row](int count) { return ExchangeTokens(row, count); };
        offer.Exchanged = Data().ConvertFinishedCallBack;
        OpenUIForm(EnumUIForm::ExchangeDetail, std::move(offer));
    }
    void OnConvertLeft() {
        // Asked anew at the tap; if the hindrance has ended in the meantime, no tip appears.
        if (const char* reason = HindranceOf(Row()).reason) ShowTip(reason);
    }
};
REGISTER_ITEM(RotallnstituteStoreItem);

// Opening renews the counts, then draws the bar and the goods, and finally lets the rows slide in.
// A new day repeats all but the sliding, and each exchange rebuilds the goods through the callback
// given to the items.
class RoyallinstitueStore final : public Form<> {
    UI_NODE(engine::Bar, adTokenSlider);
    UI_NODE(Label, adTokenDes);
    UI_NODE(MaterialCounter, adTokenNum);
    UI_NODE(List<StorePropDetailDto>, allStore);
    UI_NODE(Button, redTip);
    UI_NODE(Node, detailNode);

    void OnInit() override {
        adTokenNum.Count(EnumMaterial::AdToken, Bind<Node>("iconPurse"));
        Click(redTip, [this] { detailNode.SetActive(true); });
        for (const char* away : {"detailNode", "btnDetailClose"})
            Click(Bind<Button>(away), [this] { detailNode.SetActive(false); });
    }
    void OnOpen() override {
        detailNode.SetActive(false);
        // Has to come before the goods are drawn, because their buttons and limits read the counts
        // that this renews.
        StoreNowOrLater(Store::Renew);
        ReSetSlider();
        ShowAllStoreItem();
        SlideIn();
        On<NewDayEventArgs>([this](const auto&) {
            StoreNowOrLater(Store::Renew);
            ReSetSlider();
            ShowAllStoreItem();
        });
    }
    void ReSetSlider() {
        const int level = SlimeTownService::GetBuilding(SlimeTownId::SlimeCanteen).TownLv;
        const SlimeTownLevelData* row =
            GetData<DataSlimeTown>().GetSlimeTownLevelData(SlimeTownId::SlimeCanteen, level);
        // The limit depends on the building's level; a level without a row gives 0.
        const int today = MemebrWatchAdService::GetTodayAdTokens(), most = row ? row->GainProps.maxValue : 0;
        adTokenDes.SetText(fmt::format("{}/{}", today, most));
        // With 15 of 60 the bar stands at 0.25. A limit of 0 leaves it empty and avoids the
        // division.
        adTokenSlider.SetValue(most > 0 ? static_cast<float>(today) / static_cast<float>(most) : 0);
    }
    // What can be had comes first.
    void ShowAllStoreItem() {
        auto rows = Store::FindAllSlimeTownCollegeStore();
        // Stable, so both groups keep the order of the store.
        std::ranges::stable_partition(rows, [](const DRSlimeTownStore* row) { return !IsSoldOut(*row); });
        std::vector<StorePropDetailDto> goods;
        // After an exchange the whole list is sorted again, which moves a good that has just sold
        // out to the end.
        for (const DRSlimeTownStore* row : rows) goods.push_back({row, [this] { ShowAllStoreItem(); }});
        allStore.Show(goods);
        // Puts every row in its proper place. When the form opens, SlideIn moves them aside again
        // right afterwards, so it has to be called after this.
        for (View* view : allStore.Views()) view->GetNode().MakeFrame().anchored = {};
    }
    // From the right, one after the other.
    void SlideIn() {
        // Rows start 2/30 s apart and each moves for 1/6 s. The fourth starts at 0.2 s and arrives
        // at about 0.37 s, so neighbouring rows overlap in their motion.
        constexpr float Way = 1290, Apart = 2.0f / 30, Seconds = 1.0f / 6;
        float waits = 0;
        for (View* view : allStore.Views()) {
            // All rows are moved aside at once, before the first delay ends, so none is seen in
            // its place too early.
            view->GetNode().MakeFrame().anchored = {Way, 0};
            // The row may be removed before its delay is over; the reference is then empty and the
            // motion is skipped.
            const Ref<View> row = view;
            const auto come = [row] {
                if (row) engine::Tween::MoveAnchored(row->GetNode(), {}, Seconds).SetEase(engine::Ease::OutCubic);
            };
            DoDelay(waits, come).SetRealTime();
            waits += Apart;
        }
    }
};
REGISTER_FORM(RoyallinstitueStore);

}  // namespace
}  // namespace kelvrax
