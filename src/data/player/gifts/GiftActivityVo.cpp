/*
 * Turns the settings of a gift activity and the player's record of it into the view that the
 * screens read. Of first settles whether the activity is open and until when, then adds what the
 * record and the server's reset times say, and builds the bags last, because they depend on the
 * view so far. Each bag takes its counts from the server where that sets a limit, and otherwise
 * from the record, which the activity's rules may adjust. The questions at the end are answered
 * from the finished view alone, apart from the clock.
 */
#include "data/player/gifts/GiftActivityVo.h"

#include "data/EnumMaterial.h"
#include "data/player/equipment/InscriptionController.h"
#include "data/player/gifts/ActivityRule.h"
#include "data/player/gifts/GiftBagService.h"
#include "data/player/gifts/GiftBags.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/tables/catalogue/DataMaterials.h"
#include "data/tables/store/DataStore.h"
#include "engine/base/Log.h"
#include "framework/ServerTimeComponent.h"

namespace kelvrax {
namespace {

bool IsOf(const DRSettingGiftActivity& row, GiftActPeriodType type) {
    return row.PeriodType == static_cast<int>(type);
}

// A reward whose material isn't in the table is kept.
bool IsFilteredOut(const RewardsDto& reward) {  // as long as the player has no runes
    const MaterialsData* material = GetData<DataMaterials>().GetMaterial(reward.Id());
    return material && material->Type == "Inscription" && !RunesUnlocked.Get();
}

// Any other material, or text that can't be parsed, gives 0.
int StarLevelOf(const std::string& text) {  // "50162&3" stands for a chest of three stars
    const auto reward = RewardUtil::ParseReward(text);
    return reward && reward->first == EnumMaterial::StarChest ? reward->second : 0;
}

// Counts hold only for the span whose key the record carries. Once GetTimeKey gives another one
// they read as 0, though the record itself is left as it is.
int CountOf(const MemberGiftActivityDo* record, const DRSettingGiftActivity& row, int bagId) {
    if (!record || record->Time != GiftBagService::GetTimeKey(row)) return 0;
    const auto found = record->Purchase.find(bagId);
    return found == record->Purchase.end() ? 0 : found->second;
}

// Counts the day borders passed since the start, not full days: with UnlockDay 1, a start an hour
// before the border is enough an hour later. UnlockDay 0 is met at once, but never without a
// record.
bool MeetUnlockDay(const MemberGiftActivityDo* record, const DRSettingGiftBag& bag) {
    return record && GiftBagDataManager::Now() / DayMs - record->Start / DayMs >= bag.UnlockDay;
}

void ShowGoods(GiftBagVo& shown, const DRSettingGiftBag& bag, const MemberGiftActivityDo* record) {
    shown.Rewards = GiftBags::SelectMaterials(bag, record);
    shown.StarLevel = StarLevelOf(bag.MaterialId);
    shown.Optional = bag.Optional;
    shown.RandomCount = bag.RandomCount;
    if (const RemoteGiftBagDto* sent = GiftBags::Sent(bag.Id)) {
        shown.BoxItemId = sent->BoxItemId;
        shown.TitleLanguage = sent->TitleLanguage;
    }
    // Without a choice of materials the selectable rewards stay empty and their count 0.
    if (bag.CustomizedMaterial.empty()) return;
    shown.SelectableCount = bag.TakeCount;
    shown.SelectableRewards = RewardUtil::Read(bag.CustomizedMaterial);
    std::erase_if(shown.SelectableRewards, IsFilteredOut);
}

void ShowProduct(GiftBagVo& shown, int storeId) {
    const StoreData* goods = storeId > 0 ? GetData<DataStore>().GetData(storeId) : nullptr;
    // A bag with a store id but no goods keeps INT32_MAX and so sorts last.
    if (storeId <= 0) shown.StoreSort = 0;  // what isn't for money comes before it
    if (goods) {
        shown.ProductId = goods->ProductId;
        shown.StoreSort = goods->Sort;
    } else if (shown.BagType == static_cast<int>(GiftBagType::Buy)) {
        engine::Log::Error("Product type is not set for gift bag {0}", shown.Id);
    }
}

GiftBagVo ToBagVo(const GiftActivityVo& activity, const DRSettingGiftActivity& row, const DRSettingGiftBag& bag,
                  const MemberGiftActivityDo* record) {
    GiftBagVo shown{.Id = bag.Id,
                    .ActivityId = row.Id,
                    .BagType = bag.BagType,
                    .Price = bag.Price,
                    .Title = bag.Title,
                    .Multiple = bag.Multiple,
                    .PurchaseCount = CountOf(record, row, bag.Id),
                    .CanPurchaseCount = bag.LimitCount};
    ShowProduct(shown, bag.StoreId);
    ShowGoods(shown, bag, record);
    const LimitedItem item = GiftBags::LimitOf(activity, bag.Id);
    // The server's limit replaces the one in the settings. Without one, the activity's rules may
    // adjust the count instead; they aren't asked in the other case.
    const auto limit = bag.LimitService ? PurchaseLimits::GetGiftBagLimitCount(item) : std::nullopt;
    if (limit) {
        shown.LimitService = 1;
        shown.CanPurchaseCount = *limit;
        // As long as the server's count isn't known, the one from the record stands.
        shown.PurchaseCount = PurchaseLimits::GetExchangeNum(item).value_or(shown.PurchaseCount);
    } else {
        ActivityRule::Each(row.Id, [&](const ActivityRule& rule) { rule.AdjustPurchaseCount(shown); });
    }
    // The bag can be claimed only if the activity is open, its day has come, and it is paid for;
    // bags of a PreBuyDayLimited activity count as paid without PreBought.
    const bool isPaid = (record && record->PreBought) || IsOf(row, GiftActPeriodType::PreBuyDayLimited);
    shown.CanClaim = activity.Enabled && isPaid && MeetUnlockDay(record, bag);
    return shown;
}

// Counts of a DayLimit activity hold until its end, those of a Daily one until the next midnight
// or the end, if that is sooner: an end at 18:00 today wins. Other types have no reset time.
std::optional<std::int64_t> GetResetTime(const DRSettingGiftActivity& row, std::optional<std::int64_t> end) {
    if (IsOf(row, GiftActPeriodType::DayLimit)) return end;
    if (!IsOf(row, GiftActPeriodType::Daily)) return {};
    // At midnight exactly this gives the following one, so the result always lies ahead.
    const std::int64_t midnight = (GiftBagDataManager::Now() / DayMs + 1) * DayMs;
    return end ? std::min(*end, midnight) : midnight;
}

}  // namespace

GiftActivityVo GiftActivityVo::Of(const DRSettingGiftActivity& row, const MemberGiftActivityDo* record) {
    const GiftBagService::Opening opening = GiftBagService::IsEnabled(row, record);
    // An activity that isn't sold as a whole has no goods, and shows an empty product id and a
    // Multiple of 100.
    const StoreData* goods = row.StoreId > 0 ? GetData<DataStore>().GetData(row.StoreId) : nullptr;
    GiftActivityVo view{.Id = row.Id,
                        .FormId = row.FormId,
                        .PeriodType = row.PeriodType,
                        .Enabled = opening.isOpen,
                        .ActEndTs = opening.end,
                        .ResetTs = GetResetTime(row, opening.end),
                        .CanPurchaseCount = row.LimitCount,
                        .ProductId = goods ? goods->ProductId : "",
                        .Multiple = goods ? static_cast<int>(goods->DiscountRate) : 100,
                        .HideForAllBuy = row.HideForAllBuy == 1,
                        .ActiveBox = row.ActiveBox,
                        .MutualId = row.MutualId,
                        .TaskCategory = row.TaskCategory,
                        .ActiveNumId = row.ActiveNumId};
    // The rules are asked only when the activity is closed, and one that agrees is enough.
    view.CanRestart = !view.Enabled && ActivityRule::Any(row.Id, [&](const ActivityRule& rule) {
        return rule.CheckCanRestart(row, record);
    });
    // Without a record StartTs stays empty, which is how IsInProgress knows that the player hasn't
    // begun.
    if (record) {
        view.StartTs = record->Start;
        view.LoopCount = record->Loop;
        view.LastBuyBagId = record->LastBag;
        view.CanClaim = record->PreBought;
    }
    const GiftActivityResetConfig* config =
        GiftBagService::IsControlledByService(row) ? GiftBagService::FindGiftActivityResetConfig(row.Id) : nullptr;
    if (config) {
        view.ActStartTs = config->ResetTime;
        view.DelayCloseTs = config->DelayCloseTime;
    }
    // Has to come after the fields above: ToBagVo reads Enabled and passes the view on to LimitOf.
    for (const DRSettingGiftBag* bag : GiftBags::Of(row.Id)) {
        view.Bags.push_back(ToBagVo(view, row, *bag, record));
        // Adds up the record's own counts, even for bags that show the server's count.
        view.PurchaseCount += CountOf(record, row, bag->Id);
    }
    return view;
}

// Checks the end against the clock again, since a view that is kept may outlast it. At the very
// moment of the end it is over.
bool GiftActivityVo::IsInProgress() const {
    return Enabled && StartTs && (!ActEndTs || *ActEndTs > ServerTimeComponent::GetMillisecondTimestamp());
}
// Both limits apply: with 3 of 3 purchases made it is false even if a bag has some left. An
// activity bought as a whole goes on after it has closed.
bool GiftActivityVo::CanBuyMore() const {
    const auto isLeft = [](const GiftBagVo& bag) { return bag.Left() > 0; };
    return (Enabled || CanClaim) && PurchaseCount < CanPurchaseCount && std::ranges::any_of(Bags, isLeft);
}
// Points into Bags, so it is good only as long as this view lives and its bags stay unchanged.
const GiftBagVo* GiftActivityVo::Find(int bagId) const {
    const auto found = std::ranges::find(Bags, bagId, &GiftBagVo::Id);
    return found == Bags.end() ? nullptr : &*found;
}
const GiftBagVo* GiftActivityVo::Next() const {
    const auto next = std::ranges::find_if(Bags, [](const GiftBagVo& bag) { return bag.Left() > 0; });
    return next == Bags.end() ? nullptr : &*next;
}
bool GiftActivityVo::HasFree() const {
    const auto isFree = [this](const GiftBagVo& bag) {
        return bag.Left() > 0 && (bag.IsFree() || (CanClaim && bag.CanClaim));
    };
    // In a chain only the next bag counts, so a free one behind a paid one isn't reported. At the
    // end of the chain Next is null and all bags are searched, but none has anything left, so the
    // answer is false.
    const GiftBagVo* next = PeriodType == static_cast<int>(GiftActPeriodType::RelayLoop) ? Next() : nullptr;
    return next ? isFree(*next) : std::ranges::any_of(Bags, isFree);
}

}  // namespace kelvrax
