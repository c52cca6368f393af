/*
 * Gives what gift bags hold, for a store order, a mail or a bag taken in the game, and takes it
 * back after a refund. OrderOf writes the choice, the start of the run and the contents into the
 * order's text before the purchase; GrantReward4Buy later reads them back through AsPaid and
 * OrderedOf. Give then adds the goods, counts the purchase and, after the commit, tells the rest
 * of the game. Products that stand for a whole activity have no bag of their own and go through
 * SetActAsPreBought. Writer and readers of the order's text have to change together.
 */
#include "store/GiftGrants.h"

#include "data/EnumMaterial.h"
#include "data/player/analytics/ReportText.h"
#include "data/player/gifts/GiftBagService.h"
#include "data/player/gifts/GiftBags.h"
#include "data/player/gifts/OptionalRewardBuilder.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/slimes/SlimePacks.h"
#include "data/player/store/OrderDataManager.h"
#include "data/tables/store/DataSettingGiftBagLoader.h"
#include "engine/app/Events.h"
#include "engine/base/Log.h"
#include "framework/events/PurchaseEvents.h"
#include "framework/events/ShopEvents.h"
#include "net/archive/BuiltinDataComponent.h"
#include "store/DeliverGoodsUtility.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {
namespace {

using Row = DRSettingGiftActivity;
using Bag = DRSettingGiftBag;
using Rewards = GiftGrants::Rewards;

const DataSettingGiftBagLoader& AllGifts() {
    return GetData<DataSettingGiftBagLoader>();
}

// A bagId of 0 means the activity as a whole. It asks for the game to be saved at once, so call it
// after the commit.
void TellTaken(int activityId, int bagId) {
    Fire(GiftBuySuccessEventArgs{activityId, bagId});
    BuiltinDataComponent::Instance().ImmediateExecutionSaveGameData();
}

// The next run of a bag that the server has sent may hold something else, and an order may arrive only then. So orders
// also name what is in such a bag: "22114&6&Material@1001&400#4002&3".
constexpr char Holds = '@';
// What the server counts, it counts for the day or run in which it was paid. So the orders of these bags name its
// start, before what they hold: "22114&6&Material~1778198400000".
constexpr char Since = '~';

// The activity has to exist, for its view is used without a check.
LimitedItem LimitOf(const Bag& bag) {
    return GiftBags::LimitOf(*GiftBagService::GetActivity(bag.ActivityId), bag.Id);
}

// Also for an activity that has ended since, or never began: what was paid counts.
void RecordPurchase(const Bag& bag, int count, const GiftGrants::From& from) {
    const Row* row = AllGifts().GetActivityById(bag.ActivityId);
    // A bag that AsPaid has cut loose from its activity ends here: it is given, but counts for no
    // run.
    if (!row) return;
    // If it can't be started in the regular way, it is entered as begun a millisecond ago, so that
    // the purchase has a run to count in.
    if (!GiftBagService::SetActivityStarted(row->Id))
        GiftBagDataManager::StartActivity(row->Id, GiftBagDataManager::Now() - 1, false);
    if (bag.LimitService) {
        LimitedItem item = LimitOf(bag);
        if (const std::size_t since = from.order.find(Since); since != from.order.npos) {
            const std::int64_t start = std::atoll(from.order.c_str() + since + 1);
            // The end moves as far as the start, so the length stays. If the run now begins at
            // 1778284800000 and the order says 1778198400000, both go back by 86400000. The end
            // has to be moved first, while the old start is still there. Reading the number stops
            // at the @ that may follow.
            item.endTime += start - item.startTime;
            item.startTime = start;
        }
        PurchaseLimits::Purchase(item, count, from.orderId.empty() ? std::nullopt : std::optional(from.orderId));
    }
    GiftBagDataManager::RecordPurchase(row->Id, bag.Id, GiftBagService::GetTimeKey(*row), count);
}

// Of several that are sold as the same goods: the newest that can still take a purchase.
const Row* ActivityOf(const std::vector<const Row*>& rows) {
    std::vector<const Row*> newest = rows;
    std::ranges::sort(newest, std::greater(), &Row::Id);
    // One that was bought whole and is still running can't take another purchase, so an older one
    // may get it.
    const auto isFree = [](const Row* row) {
        const auto view = GiftBagService::GetActivity(row->Id);
        return (view->Enabled || view->CanRestart) && !(view->CanClaim && view->IsInProgress());
    };
    const auto found = std::ranges::find_if(newest, isFree);
    // If none is free, the newest gets it all the same, because it has been paid. Null only if the
    // list is empty.
    return found != newest.end() ? *found : newest.empty() ? nullptr : newest.front();
}

// Each run, and where the activity says so each day, counts anew: what was bought before is no part of it.
bool IsCounted(const Row& row, const std::string& orderId) {
    const MemberGiftActivityDo* record = GiftBagDataManager::GetByActId(row.Id);
    // The order keeps seconds, the activity milliseconds. The order's record has to exist.
    const std::int64_t bought = OrderDataManager::GetOrderRecord(orderId)->RechargeTime * 1000;
    if (!record || bought < record->Start) return false;
    const bool isDaily = row.PeriodType == static_cast<int>(GiftActPeriodType::Daily);
    // Whole days since 1970 in UTC are compared: 1778198400000 falls on day 20581. A purchase late
    // in the evening thus no longer counts after midnight UTC, even if only minutes have passed.
    return !isDaily || bought / DayMs == GiftBagDataManager::Now() / DayMs;
}

bool IsSoldWhole(const Row& row) {
    return row.PeriodType == static_cast<int>(GiftActPeriodType::PreBuyDay) ||
           row.PeriodType == static_cast<int>(GiftActPeriodType::PreBuyDayLimited);
}

void SetActAsPreBought(const Row& row) {
    GiftBagService::SetAsPreBought(row.Id);
    DBComponent::AfterCommit([id = row.Id, material = row.ActMaterial] {
        TellTaken(id, 0);
        // The material is only shown here as a sign of what was bought; this function doesn't add
        // it to anything.
        if (material > 0) ShowRewards({RewardUtil::GetMaterialReward(material, 1)});
    });
}

// As it was when it was paid. That of an earlier run belongs to no activity any more.
Bag AsPaid(Bag bag, const std::string& order) {
    const std::size_t goods = order.find(Holds);
    // If an order ends in "@1001&400" and the bag now holds "1001&500", the copy gets back the 400
    // and loses its activity. Orders without an @, or with the same contents as now, leave the bag
    // as it is.
    if (goods == order.npos || order.substr(goods + 1) == bag.MaterialId) return bag;
    bag.MaterialId = order.substr(goods + 1);
    bag.ActivityId = 0;
    return bag;
}

Rewards OrderedOf(const PaidGoods& goods, const Bag& bag) {
    const auto activity = bag.ActivityId ? GiftBagService::GetActivity(bag.ActivityId) : std::nullopt;
    const GiftBagVo* view = activity ? activity->Find(bag.Id) : nullptr;
    const Rewards chosen =
        goods.chosen == SlimePacks::JustTheSlime
            ? Rewards()
            : GiftGrants::ReadChosen(goods.chosen.substr(0, goods.chosen.find_first_of(std::string{Since, Holds})));
    // The choice is read only up to the first ~ or @, so "22114&6&Material~1778198400000" gives
    // "22114&6&Material". Settle needs the bag's present view; without an activity the choice is
    // taken as it was read.
    const Rewards all = GiftGrants::GoodsOf(bag, view ? OptionalRewardBuilder::Settle(*view, chosen) : chosen, 1);
    return SlimePacks::FilterSlimeReward(all, goods.chosen);
}

}  // namespace

AppMetricaDataDto GiftGrants::MetricaOf(const Bag& bag, const char* action) {
    const Row* row = AllGifts().GetActivityById(bag.ActivityId);
    return {.Action = action,
            .Screen = row ? row->EnterScreen : "",
            .Source = row ? row->MetricaActName : "",
            .ItemId = fmt::format("{}#{}", bag.Id, bag.Title),
            .Type = "material"};
}

// The server takes each code once, so without an order the grants of a bag are numbered.
std::string GiftGrants::CodeOf(const Bag& bag, const std::string& orderId) {
    const bool isPlain = bag.UniqueCode.empty();
    const std::string pack =
        isPlain ? fmt::format("bag.{}", bag.Id) : fmt::format("{}.pack_{}", bag.UniqueCode, bag.Id);
    if (orderId.empty()) return RewardUtil::GetUniqCode(pack);
    return isPlain ? "o." + orderId : pack + "." + orderId;
}

// The pointer leads into the given list, which has to live longer than it. Only the first slime is
// found.
const RewardsDto* GiftGrants::SelectSlime(const Rewards& rewards) {
    const auto slime = std::ranges::find(rewards, "Slime", &RewardsDto::PropCategory);
    return slime == rewards.end() ? nullptr : &*slime;
}

std::string GiftGrants::OrderOf(const Bag& bag, const Rewards& chosen) {
    std::string order = RewardUtil::ToConfigStr(chosen);
    // The start has to come before the contents: AsPaid takes everything behind the @ as contents,
    // so nothing may follow them.
    if (bag.LimitService) order += Since + std::to_string(LimitOf(bag).startTime);
    return order + (GiftBags::Sent(bag.Id) ? Holds + bag.MaterialId : "");
}

Rewards GiftGrants::ReadChosen(const std::string& text) {
    try {
        return RewardUtil::Read(text, false);
    } catch (const std::exception& error) {
        // The order is paid, so an unreadable choice mustn't stop it: the bag is then given
        // without one.
        engine::Log::Exception("What was chosen for an order can't be read", error);
        return {};
    }
}

Rewards GiftGrants::GoodsOf(const Bag& bag, const Rewards& chosen, int count) {
    Rewards goods = GiftBags::SelectMaterials(bag, GiftBagDataManager::GetByActId(bag.ActivityId));
    if (!chosen.empty()) std::erase_if(goods, OptionalRewardBuilder::IsChoice);  // that stands for it
    std::ranges::copy(chosen, std::back_inserter(goods));
    std::erase_if(goods, [](const RewardsDto& reward) {  // only shown, for a chest that opens elsewhere
        return reward.PropCategory == "Material" && reward.Id() == EnumMaterial::StarChest;
    });
    // Comes after the choice was added, so that it is multiplied too: 6 chosen pieces at a count
    // of 3 become 18.
    for (RewardsDto& reward : goods) reward.SetCount(reward.GetCount() * count);
    return RewardUtil::MergeRewards(goods);
}

Rewards GiftGrants::Give(Grant grant, const Bag& bag, const Rewards& goods, int count, From from) {
    grant.Add(goods);
    const RewardsDto* slime = SelectSlime(goods);
    if (slime) grant.With([id = slime->Id()] { SlimePacks::Obtain(id); });
    // Holds references to the arguments, so it has to run before this function returns, as part of
    // the commit.
    grant.With([&] { RecordPurchase(bag, count, from); });
    Rewards given = grant.Commit();
    // Holds copies instead, since within an outer transaction, as in GrantBoughtReward, it can run
    // after this call has ended.
    DBComponent::AfterCommit([given, bag, advert = from.advert] {
        Fire(GrantBagEventArgs{bag.Id, given});
        TellTaken(bag.ActivityId, bag.Id);
        Report(bag, given, advert);
    });
    return given;
}

void GiftGrants::PopUpRewards(int activityId, const Rewards& given) {
    DBComponent::AfterCommit([=] { ShowRewards(given, [=] { Fire(GiftPopupCloseEventArgs{activityId, given}); }); });
}

void GiftGrants::GrantReward4Buy(const PaidGoods& goods) {
    // A bag of its own comes first; otherwise the product stands for a whole activity. A product
    // that is neither throws, so that paid goods are not dropped in silence.
    if (const Bag* bag = GiftBags::OfStore(goods.row.Id)) {
        AppMetricaDataDto from = MetricaOf(*bag, "buy");
        from.ItemId = ReportText::Name(goods.row.Name);
        Grant grant(std::move(from), CodeOf(*bag, goods.orderId));
        // The report and the code use the bag as it is now, so the activity stays known even where
        // the paid copy has lost it.
        const Bag paid = AsPaid(*bag, goods.chosen);
        const Rewards given = Give(std::move(grant), paid, OrderedOf(goods, paid), 1, {goods.orderId, goods.chosen});
        PopUpRewards(bag->ActivityId, given);
    } else if (const Row* row = ActivityOf(AllGifts().FindByStoreId(goods.row.Id))) {
        SetActAsPreBought(*row);
    } else {
        throw std::invalid_argument(fmt::format("Store id: {0} is not used in gift bag or activity.", goods.row.Id));
    }
}

void GiftGrants::TakeBack(const PaidGoods& goods) {
    const Bag* bag = GiftBags::OfStore(goods.row.Id);
    if (!bag) {
        for (const Row* row : AllGifts().FindByStoreId(goods.row.Id)) {
            GiftBagService::CancelAsPreBought(row->Id);
            DBComponent::AfterCommit([id = row->Id] { TellTaken(id, 0); });
        }
        return;
    }
    // For contents of an earlier run the copy has no activity, so no count is lowered and no slime
    // record is cleared; the slime itself still goes back.
    const Bag paid = AsPaid(*bag, goods.chosen);
    const Row* row = AllGifts().GetActivityById(paid.ActivityId);
    if (row && IsCounted(*row, goods.orderId))
        GiftBagDataManager::RefundPurchase(row->Id, bag->Id, GiftBagService::GetTimeKey(*row), 1);
    if (row && row->ActivityType.starts_with("SlimePack_")) GiftBagDataManager::ClearSlimeGiftBagRecord(row->Id);
    const Rewards goodsOfAll = GiftBags::SelectMaterials(paid, nullptr);
    if (const RewardsDto* slime = SelectSlime(goodsOfAll)) SlimePacks::Return(slime->Id());
    // Found by the order's id, under which RecordPurchase entered it, so the run needn't be worked
    // out again.
    if (bag->LimitService) PurchaseLimits::Refund(goods.orderId);
    DBComponent::AfterCommit([activity = bag->ActivityId, id = bag->Id] { TellTaken(activity, id); });
}

// False means that the reward is nothing handled here, and the caller has to give it in another
// way. Activities that carry the material come first, then a bag sent by mail.
bool GiftGrants::GrantByEmail(const RewardsDto& reward) {
    if (reward.PropCategory != "Material" || reward.Id() == 0) return false;
    std::vector<const Row*> activities;
    for (const Row& row : AllGifts().GiftActivities())
        if (row.ActMaterial == reward.Id()) activities.push_back(&row);
    if (const Row* row = ActivityOf(activities)) {
        SetActAsPreBought(*row);
        return true;
    }
    const Bag* bag = AllGifts().FindByMail(reward.PropCode);
    if (!bag) return false;
    // The bag belongs to an activity that is sold as a whole, so the mail opens all of it instead
    // of giving this one bag.
    if (const Row* row = AllGifts().GetActivityById(bag->ActivityId); row && IsSoldWhole(*row)) {
        SetActAsPreBought(*row);
        return true;
    }
    // There is no order, so CodeOf numbers the grant, and a second mail with the same bag gets a
    // code of its own.
    PopUpRewards(bag->ActivityId, Give(Grant(MetricaOf(*bag, "mail"), CodeOf(*bag)), *bag, GoodsOf(*bag, {}, 1), 1));
    return true;
}

}  // namespace kelvrax
