/*
 * Finds the gift activity that the player should see and takes bags from it. Take checks the bag
 * with IsAllowed, then goes the way that MeansOf names: a store purchase, a claim of what was paid
 * before, a payment in material through Exchange, an advert, or nothing to pay. The ways that give
 * at once end in GiftGrants::Give or, for a bag without an activity, in a grant made here. Since a
 * bag is a copy and time passes while the player pays or watches, Refuse looks up its present
 * state again after such waits.
 */
#include "store/GiftBagController.h"

#include <cmath>

#include "data/EnumMaterial.h"
#include "data/player/Dots.h"
#include "data/player/ExchangeRecordController.h"
#include "data/player/Value.h"
#include "data/player/gifts/GiftBagService.h"
#include "data/player/gifts/GiftBags.h"
#include "data/player/rewards/Receipt.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/store/OrderDataManager.h"
#include "data/player/wheels/WheelController.h"
#include "data/tables/store/DataSettingGiftBagLoader.h"
#include "data/tables/unlocks/DataSettingUnlockModel.h"
#include "store/AppLovinUtility.h"
#include "store/GiftGrants.h"
#include "store/MyIAPManager.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/dialogs/TellMissing.h"
#include "ui/dialogs/UITip.h"
#include "ui/rewards/RandomShards.h"

namespace kelvrax {
namespace {

using Activity = GiftBagController::Activity;
using Row = DRSettingGiftActivity;
using Bag = DRSettingGiftBag;
using Rewards = GiftGrants::Rewards;

const DataSettingGiftBagLoader& Tables() {
    return GetData<DataSettingGiftBagLoader>();
}

// ---- which activity

Activity BestOf(const std::vector<const Row*>& group) {
    // One in progress comes first, then one that is open or can restart, then the higher Id. If 3
    // is in progress and 5 is merely enabled, 3 wins; if both are in progress, 5 does. An empty
    // group gives none.
    Activity best;
    bool canBest = false;
    for (const Row* row : group) {
        Activity view = GiftBagService::GetActivity(row->Id);
        const bool isIn = view->IsInProgress(), can = isIn || view->Enabled || view->CanRestart;
        const bool isBetter = !best || std::pair(isIn, can) > std::pair(best->IsInProgress(), canBest) ||
                              (std::pair(isIn, can) == std::pair(best->IsInProgress(), canBest) && view->Id > best->Id);
        if (!isBetter) continue;
        best = std::move(view);
        canBest = can;
    }
    return best;
}

// ---- paying for it

enum class Means { None, Advert, Money, Material, PaidBefore };

// Types without a case of their own count as paid with a material. If MaterialOf then finds none,
// Exchange throws.
Means MeansOf(const GiftBagVo& bag) {
    switch (static_cast<GiftBagType>(bag.BagType)) {
        case GiftBagType::AdExchange:
            return Means::Advert;
        case GiftBagType::Buy:
            return Means::Money;
        case GiftBagType::Free:
            return Means::None;
        case GiftBagType::Activity:
            return Means::PaidBefore;
        default:
            return Means::Material;
    }
}

// Null: it belongs to no gift activity.
const Bag* RowOf(const GiftBagVo& bag) {
    return bag.ActivityId ? GiftBags::Find(bag.Id) : nullptr;
}

// Why the bag can't be had now, as a tip. What was paid with an advert that began in time comes also after the event,
// and where its chain has begun anew.
const char* Refuse(const GiftBagVo& bag, int count, bool beganInTime = false) {
    // A bag without an activity has no event to end and no chain, so only its own count limits it.
    if (bag.ActivityId == 0) return bag.Left() < count ? "Cannot purchase this product any more." : nullptr;
    // The caller's bag may be older than a wait, so claims and counts are read from the activity
    // as it is now.
    const Activity activity = GiftBagService::GetActivity(bag.ActivityId);
    const GiftBagVo* now = activity ? activity->Find(bag.Id) : nullptr;
    if (!now || (!activity->Enabled && !beganInTime)) return "The event has ended.";
    // The bag's own limit and that of the whole activity both apply. With 2 left, a count of 3 is
    // refused as a whole, not cut down to 2.
    if (now->Left() < count || activity->PurchaseCount >= activity->CanPurchaseCount)
        return "Cannot purchase this product any more.";
    if (MeansOf(bag) == Means::PaidBefore && !now->CanClaim) return "Failed to obtain.";
    // Both pointers lead into the same activity view, so comparing them tells whether this bag is
    // the next in the chain.
    const bool isChain = activity->PeriodType == static_cast<int>(GiftActPeriodType::RelayLoop);
    return isChain && !beganInTime && activity->Next() != now ? "Please claim the prerequisite gift first." : nullptr;
}

engine::Task<bool> IsAllowed(GiftBagVo bag, int count) {
    if (!GiftBagController::MayTake(bag, count)) co_return false;
    const bool canDraw = co_await GiftBagController::CheckShards(bag.Rewards);
    // The server is asked last and only for bags whose limit it keeps; the others are decided by
    // what is known here.
    if (!canDraw || !bag.LimitService) co_return canDraw;
    const LimitedItem item = GiftBags::LimitOf(*GiftBagService::GetActivity(bag.ActivityId), bag.Id);
    const NetWait wait;
    const PurchaseLimits::Answer answer = co_await PurchaseLimits::CheckPurchase(item, count);
    if (answer == PurchaseLimits::Reached) ShowTip("Cannot purchase this product any more.");
    if (answer == PurchaseLimits::NoAnswer) ShowNoAnswer();
    co_return answer == PurchaseLimits::Allowed;
}

// Names are picked by the number of the value, so their order has to follow the enum, and a new
// value needs its entry here.
const char* NameOf(MaxAdRewardSuccessType way) {
    static constexpr const char* names[] = {"", "watch_ad", "ad_token", "remove_ads"};
    return names[static_cast<std::size_t>(way)];
}

// What it costs is paid, or it costs nothing.
Rewards Give(Grant grant, const GiftBagVo& bag, const Rewards& goods, const GiftBagController::How& how,
             const std::string& advert = "") {
    Rewards given;
    // This has to come before the grant is moved away below.
    if (how.record) grant.With(how.record);
    if (const Bag* row = RowOf(bag)) {
        given = GiftGrants::Give(std::move(grant), *row, goods, how.count, {.advert = advert});
    } else {
        grant.Add(goods);
        if (bag.Record) grant.With(bag.Record);
        given = grant.Commit();
        // Works on copies, because the bag is only a reference here and the commit may come after
        // this call has returned.
        if (bag.Taken) DBComponent::AfterCommit([=, tell = bag.Taken] { tell(given, advert); });
    }
    if (how.popUp) GiftGrants::PopUpRewards(bag.ActivityId, given);
    return given;
}

// For a bag of an activity, GiftGrants::GoodsOf puts the choice in place of the open reward; for
// others the choice is added to what the bag holds.
Rewards GoodsOf(const GiftBagVo& bag, const GiftBagController::How& how) {
    if (const Bag* row = RowOf(bag)) return GiftGrants::GoodsOf(*row, how.chosen, how.count);
    Rewards goods = bag.Rewards;
    std::ranges::copy(how.chosen, std::back_inserter(goods));
    return goods;
}

AppMetricaDataDto MetricaOf(const GiftBagVo& bag, const char* action) {
    const Bag* row = RowOf(bag);
    return row ? GiftGrants::MetricaOf(*row, action) : bag.From;
}

// A coroutine of its own, so that the waiting ends as soon as the wallet has answered and doesn't
// cover the tips or rewards that follow.
engine::Task<Payment> Pay(int material, std::int64_t cost, AppMetricaDataDto from) {
    const NetWait wait(0.5f);
    co_return co_await Wallet::Pay(material, cost, std::move(from));
}

engine::Task<Rewards> Exchange(GiftBagVo bag, GiftBagController::How how, std::string code) {
    const int material = GiftBagController::MaterialOf(bag);
    // Comes before the payment, so a bag with a wrong type costs nothing.
    if (!material) throw std::logic_error(fmt::format("Gift bag {} cannot exchange", bag.Id));
    const std::int64_t cost = GiftBagController::CostOf(bag, how);
    const AppMetricaDataDto from = MetricaOf(bag, "buy");
    Payment paid = co_await Pay(material, cost, from);
    if (!paid) {
        paid.Missing() ? TellMissing(material) : ShowNoAnswer();
        co_return Rewards();
    }
    // It was taken or has ended meanwhile, and the payment goes back.
    if (!GiftBagController::MayTake(bag, how.count)) co_return Rewards();
    const Rewards goods = GoodsOf(bag, how);
    // From here the payment belongs to the grant, and price and goods are settled together.
    Grant grant(std::move(paid), code);
    // Only gems and gold are also recorded as an exchange. Bag 12 of activity 7 is named
    // "bag.7.12" there.
    if (material == EnumMaterial::gem || material == EnumMaterial::gold)
        grant.Exchange(ExchangeRecordController::GetReqDto(fmt::format("bag.{}.{}", bag.ActivityId, bag.Id), material,
                                                           cost, goods));
    co_return Give(std::move(grant), bag, goods, how);
}

}  // namespace

Activity GiftBagController::GetActivity(int activityId, bool autoStart, bool bestInGroup) {
    const Row* row = Tables().GetActivityById(activityId);
    // Without a group, or for an unknown activity, the plain lookup below answers. It starts
    // nothing when the best was asked for, even if autoStart is set.
    if (bestInGroup && row && row->GroupId > 0) return BestOf(Tables().ListGroupByActId(activityId));
    return GiftBagService::GetActivity(activityId, autoStart && !bestInGroup);
}
Activity GiftBagController::GetAndLoopStart(int activityId) {
    return GiftBagService::GetActivity(activityId, true, true);
}

Activity GiftBagController::FindByForm(int formId) {
    return BestOf(Tables().FindByForm(formId));
}

// A refusal shows a tip at once, so call it when the player acts, not to draw a button. A count
// below 1 is checked as 1.
bool GiftBagController::MayTake(const GiftBagVo& bag, int count) {
    const char* why = Refuse(bag, std::max(count, 1));
    if (why) ShowTip(why);
    return !why;
}

// Gems and gold have types of their own; from 1000 on the type is itself the id of the material,
// so 4002 means material 4002. Any other type gives 0.
int GiftBagController::MaterialOf(const GiftBagVo& bag) {
    if (bag.BagType == static_cast<int>(GiftBagType::DiamondExchange)) return EnumMaterial::gem;
    if (bag.BagType == static_cast<int>(GiftBagType::CoinExchange)) return EnumMaterial::gold;
    return bag.BagType >= 1000 ? bag.BagType : 0;
}

engine::Task<bool> GiftBagController::CheckShards(std::vector<RewardsDto> rewards) {
    return CanDrawShards(std::move(rewards));
}

// Halves go to the even number.
std::int64_t GiftBagController::CostOf(const GiftBagVo& bag, const How& how) {
    // A price of 100 taken 3 times at a discount of 0.8 costs 240. The discount is the part that
    // is still paid, not the part taken off. 2.5 becomes 2, and 3.5 becomes 4.
    return std::llrint(bag.Price * static_cast<double>(std::max(how.count, 1)) * how.discount);
}

bool GiftBagController::IsEnabled(int activityId) {
    const Row* row = Tables().GetActivityById(activityId);
    return row && GiftBagService::IsEnabled(*row, GiftBagDataManager::GetByActId(activityId)).isOpen;
}

std::string GiftBagController::WhatOpens(int activityId) {
    // The activity has to exist; this is not checked here.
    const Row& row = *Tables().GetActivityById(activityId);
    int chapter = 0, wave = 0;
    // Skips the text before the first # and reads two numbers: "World#12#30" gives chapter 12 and
    // wave 30. The skipped text doesn't count in the result, so 2 means that both were found.
    const bool isWave = std::sscanf(row.Parameter.c_str(), "%*[^#]#%d#%d", &chapter, &wave) == 2;
    if (row.StartCondition != "World" || !isWave) return "";
    return UnlockTip("Pass Chapter #2002# Wave #1001# to Unlock", wave, chapter);
}

engine::Task<> GiftBagController::SyncActUnlocked(int activityId) {
    static const Value<bool> Told{"act.unlck.sync."};
    if (Told.Get(activityId)) co_return;
    const ActUnlockAsk ask{activityId};
    const auto heard = co_await GiftBagApi::SetActUnlock(ask);
    // Noted only after an answer, so that a failed call is made again the next time.
    if (heard) Told.Set(activityId, true);
}

engine::Task<bool> GiftBagController::AskForCounts(int activityId) {
    const Activity activity = GiftBagService::GetActivity(activityId);
    std::vector<LimitedItem> items;
    if (!activity) co_return false;
    for (const GiftBagVo& bag : activity->Bags)
        if (bag.LimitService) items.push_back(GiftBags::LimitOf(*activity, bag.Id));
    // Without a bag that the server counts there is nothing to ask, and no request is sent.
    if (items.empty()) co_return false;
    co_return co_await PurchaseLimits::GetPurchaseCountList(items);
}

bool GiftBagController::HasFreeReward(int activityId) {
    const Activity activity = GiftBagService::GetActivity(activityId);
    return activity && HasFreeReward(*activity);
}
bool GiftBagController::HasFreeReward(const GiftActivityVo& activity) {
    // A dot that is due counts even if the activity is not enabled; free bags and free turns of a
    // wheel count only while it is.
    return (activity.Enabled && (activity.HasFree() || WheelController::HasFreeChanceByAct(activity.Id))) ||
           Dot::IsDue(fmt::format("gift.{}", activity.Id));
}

engine::Task<Rewards> GiftBagController::Take(GiftBagVo bag, How how) {
    how.count = std::max(how.count, 1);
    const bool isAllowed = co_await IsAllowed(bag, how.count);
    if (!isAllowed) co_return Rewards();
    const Means means = MeansOf(bag);
    const Bag* row = RowOf(bag);
    // Only begins the purchase. The choice travels in the order's text and comes back to
    // GiftGrants with the paid goods. So the empty result here doesn't mean that the player was
    // refused.
    if (means == Means::Money) {
        MyIAPManager::Purchase(bag.ProductId,
                               row ? GiftGrants::OrderOf(*row, how.chosen) : RewardUtil::ToConfigStr(how.chosen));
        co_return Rewards();
    }
    if (means == Means::PaidBefore) co_return GrantBoughtReward({bag.Id}, how.popUp);
    // A bag of an activity gets its code from GiftGrants. Another one has a code only if it brings
    // its own; otherwise it stays empty.
    const std::string code = row ? GiftGrants::CodeOf(*row) : bag.Code.empty() ? "" : RewardUtil::GetUniqCode(bag.Code);
    if (means == Means::Material) co_return co_await Exchange(bag, how, code);
    const AppMetricaDataDto metrica = MetricaOf(bag, means == Means::Advert ? "ad" : "get");
    std::string advert;
    if (means == Means::Advert) {
        const std::string placement = how.placement.empty() ? bag.Title : how.placement;
        const MaxAdRewardDto seen = co_await AppLovinUtility::PlayRewardAds(placement, metrica);
        // Checked with Refuse and not MayTake, so no tip appears after the advert. An event that
        // ended while it played doesn't stop the reward, but a bag with too few left does.
        if (!seen || Refuse(bag, how.count, true)) co_return Rewards();  // or it was taken meanwhile
        advert = NameOf(seen.SuccessType);
    }
    co_return Give(Grant(metrica, code), bag, GoodsOf(bag, how), how, advert);
}

Rewards GiftBagController::GrantBoughtReward(const std::vector<int>& bagIds, bool popUp) {
    Rewards all;
    // All bags share one transaction, so the exception for one of them also undoes those given
    // before it.
    DBComponent::Transaction([&] {
        for (const int id : bagIds) {
            const Bag* row = GiftBags::Find(id);
            // Read anew for each id, so that claims made earlier in this loop count. An id that is
            // listed twice fails once nothing of it is left.
            const Activity activity = row ? GiftBagService::GetActivity(row->ActivityId) : std::nullopt;
            const GiftBagVo* bag = activity ? activity->Find(id) : nullptr;
            if (!bag || !activity->CanClaim || !bag->CanClaim || bag->Left() == 0)
                throw std::logic_error(fmt::format("Claim gift bag {} failed, some of it cannot claim.", id));
            // Made before the grant, so that it takes in what the grant gives; that is then noted
            // with the last order of the activity's product.
            const Receipt receipt;
            Grant grant(GiftGrants::MetricaOf(*row, "claim"), GiftGrants::CodeOf(*row));
            const Rewards given = GiftGrants::Give(std::move(grant), *row, GiftGrants::GoodsOf(*row, {}, 1), 1);
            OrderDataManager::AddGiven(OrderDataManager::IdOfLast(activity->ProductId), receipt.Given());
            std::ranges::copy(given, std::back_inserter(all));
        }
    });
    // If something was given, the list isn't empty and its first bag was found, so the pointer
    // can't be null here.
    if (popUp && !all.empty()) GiftGrants::PopUpRewards(GiftBags::Find(bagIds.front())->ActivityId, all);
    return all;
}

}  // namespace kelvrax
