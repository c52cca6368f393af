/*
 * Runs the travel package from its offer to its end. The player's group, the start and the state
 * are stored in MemberInfo, and one record stands for each pack taken; bags, end time and red
 * point are worked out from these whenever they are asked for. Update moves the state by the
 * clock, and recording the last pack sets it to AllTaken. A paid order goes through
 * GiveTravelPack, which records the pack within the grant and tells the rest of the game after the
 * commit; TakeTravelPack undoes the record.
 */
#include "commerce/offers/TravelPackageEventController.h"

#include "data/player/MemberInfo.h"
#include "data/player/analytics/ReportText.h"
#include "data/player/gifts/OptionalRewardBuilder.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/offers/OfferRecords.h"
#include "data/player/rewards/Grant.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/store/OrderDataManager.h"
#include "data/tables/store/DataSettingGiftBagLoader.h"
#include "engine/app/Events.h"
#include "framework/AppMetricaUtility.h"
#include "framework/ServerTimeComponent.h"
#include "framework/events/PurchaseEvents.h"
#include "net/archive/BuiltinDataComponent.h"
#include "store/DeliverGoodsUtility.h"
#include "store/GiftGrants.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {
namespace {

using Taken = Records<&TravelPackageEventRewardRecord::TravelPackageId>;
// These numbers are stored with the player, and the rule of the shard rush compares them with its
// own 0 and 4, so they must keep their values. Running and AllTaken both become Over when the days
// end.
enum State { NotOffered = 0, Running = 1, AllTaken = 3, Over = 4 };

void TellTaken(const DRTravelPackage& pack, const std::vector<RewardsDto>& given, const std::string& way) {
    Fire(GiftBuySuccessEventArgs{0, pack.Id});
    Fire(PurchaseTravelPackageEventArgs{pack.ProductId});
    BuiltinDataComponent::Instance().ImmediateExecutionSaveGameData();
    const std::int64_t left = TravelPackageEventController::EndsAt() - ServerTimeComponent::GetMillisecondTimestamp();
    const bool isEquipment = pack.GroupId == TravelPackageEventController::EquipmentGroup;
    // The time left is reported in whole seconds: 90500 ms give 90, and a pack delivered after the
    // end gives 0 rather than a negative number.
    ReportEvent("cascade_offer", {{"offer_id", isEquipment ? "equip_discount" : "travel_pack"},
                                  {"offer_time", isEquipment ? 0 : std::max<std::int64_t>(left / 1000, 0)},
                                  {"step_number", pack.Index},
                                  {"steps", GetData<TravelPackageData>().OfGroup(pack.GroupId).size()},
                                  {"purch_type", way},
                                  {"reward", MaterialDataManager::GetRewardStr(given)}});
}

GiftBagVo ToBagVo(const DRTravelPackage& pack) {
    // A ProductId of 0 means that the pack is not sold but given for an advert. Each can be taken
    // once, so its record alone decides between a count of 0 and 1.
    GiftBagVo bag{.Id = pack.Id,
                  .BagType = static_cast<int>(pack.ProductId ? GiftBagType::Buy : GiftBagType::AdExchange),
                  .Title = "TravelPackage",
                  .PurchaseCount = Taken::Has(pack.Id) ? 1 : 0,
                  .CanPurchaseCount = 1,
                  .Rewards = RewardUtil::Read(pack.Rewards)};
    if (const StoreData* goods = GetData<DataStore>().GetData(pack.ProductId)) bag.ProductId = goods->ProductId;
    bag.Code = fmt::format("travel.pack.index{}", pack.Index);
    bag.From = {"claim", "home_window", "travel_Package", fmt::format("TravelPackage{}ad", pack.Id), "material"};
    // Record belongs inside the transaction and Taken after it, as the latter fires events and
    // saves the game. Taken holds its own copy of the row.
    bag.Record = [id = pack.Id] { TravelPackageEventController::DoSaveTravelPackageRewardRecord(id); };
    bag.Taken = [pack](const auto& given, const std::string& advert) { TellTaken(pack, given, advert); };
    return bag;
}

const auto& MyPacks() {
    return GetData<TravelPackageData>().OfGroup(MemberInfo::Get().TravelPackageGroupId);
}

// Groups can share their goods.
const DRTravelPackage& PackOf(const StoreData& goods) {
    const auto& packs = GetData<TravelPackageData>().OfStore(goods.Id);
    if (packs.empty()) throw std::invalid_argument(fmt::format("No travel package is sold as {}", goods.Id));
    // If groups 2 and 4 share the goods, a player of group 4 gets the pack of group 4. A player of
    // group 6 gets the first of them, so a paid order still finds a pack.
    const auto mine = std::ranges::find(packs, MemberInfo::Get().TravelPackageGroupId, &DRTravelPackage::GroupId);
    return mine == packs.end() ? *packs.front() : **mine;
}

void GiveTravelPack(const PaidGoods& goods) {
    const DRTravelPackage& pack = PackOf(goods.row);
    const GiftBagVo bag = ToBagVo(pack);
    const bool isMail = goods.orderId.empty();
    // An order puts its id into the code: index 3 and order A1 give travel.pack.index3.A1. Goods
    // from the mail have no order id, so their code comes from GetUniqCode.
    Grant grant(
        {"buy", "mine_window", "travel_Package", isMail ? "mail" : ReportText::Name(goods.row.Name), "material"},
        isMail ? RewardUtil::GetUniqCode(bag.Code) : bag.Code + "." + goods.orderId);
    grant.Add(OptionalRewardBuilder::GoodsOf(bag, GiftGrants::ReadChosen(goods.chosen)));
    grant.With(bag.Record);
    DBComponent::AfterCommit([given = grant.Commit(), pack] {
        ShowRewards(given);
        TellTaken(pack, given, "real");
    });
}
void TakeTravelPack(const PaidGoods& goods) {
    DateTime begin{};
    DateTimeUtility::TryParse(MemberInfo::Get().TravelPackageUnlockDate, begin);
    auto paid = OrderDataManager::GetStanding(goods.row.ProductId);
    std::erase_if(paid, [begin](const OrderRecord* order) {  // of packs that are over
        return DateTimeUtility::FromUnixTimeSeconds(order->RechargeTime) < begin;
    });
    // The pack is taken back when this order is the sole one standing from the current run. With
    // two orders since the start, the other still pays for it; an order from before the start is
    // erased above, and the new run's pack stays.
    if (paid.size() != 1 || paid.front()->TransactionID != goods.orderId) return;  // another order pays for it
    const DRTravelPackage& pack = PackOf(goods.row);
    Taken::Remove(pack.Id);
    // With one pack open again, not all are taken any more. A package that is Over stays so.
    if (MemberInfo::Get().TravelPackageState == AllTaken)
        MemberInfo::Change([](MemberInfoDto& member) { member.TravelPackageState = Running; });
    DBComponent::AfterCommit([id = pack.ProductId] { Fire(PurchaseTravelPackageEventArgs{id}); });
}
REGISTER_GOODS(TravelPackage, GiveTravelPack, TakeTravelPack);

}  // namespace

void TravelPackageEventController::Update() {
    const int state = MemberInfo::Get().TravelPackageState;
    // The last second already counts as over here, while IsOn goes on to the very end.
    const bool isOver = EndsAt() - ServerTimeComponent::GetMillisecondTimestamp() < 1000;
    if (state == NotOffered) {
        MemberInfo::Change([](MemberInfoDto& member) {
            member.TravelPackageState = Running;
            member.TravelPackageUnlockDate = ServerTimeComponent::GetServerTimeStr();
            // A group that was set before is kept; just a player without one gets the equipment.
            if (member.TravelPackageGroupId == 0) member.TravelPackageGroupId = EquipmentGroup;
        });
    } else if (isOver != (state == Over)) {  // they go on where only a clock that was ahead had ended them
        // With state 4 and two days left, the records decide: a pack still to be taken makes it
        // Running, none makes it AllTaken. State 3 with days left never comes here, since neither
        // side of the comparison says over.
        const int now = isOver ? Over : GetActivity().Next() ? Running : AllTaken;
        MemberInfo::Change([now](MemberInfoDto& member) { member.TravelPackageState = now; });
    }
}

std::int64_t TravelPackageEventController::EndsAt() {
    constexpr int Travel = 7, UsualDays = 3;
    const DRSettingGiftActivity* offer = GetData<DataSettingGiftBagLoader>().GetActivityById(Travel);
    // Now stands in for a start that can't be read, so the end then lies the full days ahead. A
    // start on Monday at 10:00 with 3 days ends on Thursday at 10:00.
    DateTime begin = ServerTimeComponent::GetServerTime();
    DateTimeUtility::TryParse(MemberInfo::Get().TravelPackageUnlockDate, begin);
    return (begin + std::chrono::days(offer ? offer->Days : UsualDays)).time_since_epoch().count();
}

bool TravelPackageEventController::IsOn() {
    return MemberInfo::Get().TravelPackageState == Running && EndsAt() > ServerTimeComponent::GetMillisecondTimestamp();
}

bool TravelPackageEventController::CheckHomeBtnHasRedPonit() {
    const auto& packs = MyPacks();
    // The first pack without a record is the next one, so this relies on the group's packs being
    // in the order in which they are taken.
    const auto next = std::ranges::find_if(packs, [](const auto* pack) { return !Taken::Has(pack->Id); });
    return IsOn() && next != packs.end() && (*next)->ProductId == 0;
}

GiftActivityVo TravelPackageEventController::GetActivity() {
    GiftActivityVo chain{
        .PeriodType = static_cast<int>(GiftActPeriodType::RelayLoop), .Enabled = IsOn(), .ActEndTs = EndsAt()};
    for (const DRTravelPackage* pack : MyPacks()) chain.Bags.push_back(ToBagVo(*pack));
    return chain;
}

void TravelPackageEventController::DoSaveTravelPackageRewardRecord(int packId) {
    // Nothing needs to be filled in, as the record's being there is what Has asks for. It must be
    // stored before GetActivity counts what is left, or the last pack would still look open.
    Taken::Change(packId, [](TravelPackageEventRewardRecord&) {});
    if (GetActivity().Next()) return;
    MemberInfo::Change([](MemberInfoDto& member) { member.TravelPackageState = AllTaken; });
}

}  // namespace kelvrax
