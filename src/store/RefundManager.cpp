/*
 * Takes back the goods of refunded orders at each start. For every refund that has a record here,
 * Refund undoes the order in one transaction, or hands its goods to another order that paid for
 * the same run. What the player no longer had is written to the order's reward record as Missing,
 * and ReduceProp then passes that to the server. Since Missing outlasts a failed request, the next
 * start can send it again.
 */
#include "store/RefundManager.h"

#include "data/player/CurrentUserInfoManager.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/store/OrderDataManager.h"
#include "engine/app/Events.h"
#include "engine/base/Log.h"
#include "framework/StartStep.h"
#include "framework/events/PurchaseEvents.h"
#include "framework/storage/StoreNowOrLater.h"
#include "net/archive/BuiltinDataComponent.h"
#include "net/store/RefundApi.h"
#include "store/DeliverGoodsUtility.h"

namespace kelvrax {
namespace {

using engine::Log;
using Kept = Records<&OrderCustomRewardRecord::TransactionID>;

// What an order still pays for: an earlier run of its goods, or those that the player has now?
bool PaysForNow(const OrderRecord& order, const StoreData& row, const SoldGoods& seller) {
    // A late order paid for a run that was over, whatever its time says.
    if (seller.isLate && seller.isLate(order.TransactionID)) return false;
    // RechargeTime is multiplied to reach the unit of paidSince: for a run since 5,000,000 an
    // order at 5000 counts and one at 4999 doesn't. Goods without runs count as current.
    return !seller.paidSince || order.RechargeTime * 1000 >= seller.paidSince(row);
}

// Who paid twice, as after an answer that was lost, keeps what the other order pays for.
const OrderRecord* PaidAgain(const OrderRecord& order, const StoreData& row, const SoldGoods& seller) {
    // The refunded order must itself pay for the present run, else there is nothing for another
    // one to take over. The first other order that fits becomes the heir.
    if (!seller.paidSince || seller.paidSince(row) < 0 || !PaysForNow(order, row, seller)) return nullptr;
    for (const OrderRecord* other : OrderDataManager::GetStanding(order.ProductId))
        if (other->TransactionID != order.TransactionID && PaysForNow(*other, row, seller)) return other;
    return nullptr;
}

void HandOver(const OrderRecord& order, const OrderRecord& heir) {
    // The rewards must be passed on before their record is removed. From then on they belong to
    // the heir, so a refund of that one takes them from the player.
    OrderDataManager::AddGiven(heir.TransactionID, Kept::Find(order.TransactionID).RewardsDtos);
    Kept::Remove(order.TransactionID);
    OrderDataManager::CancelOrderRecord(order);
}

void TakeBack(const OrderRecord& order, const StoreData& row, const SoldGoods& seller) {
    if (const OrderRecord* heir = PaidAgain(order, row, seller)) return HandOver(order, *heir);
    const OrderCustomRewardRecord kept = Kept::Find(order.TransactionID);
    // Undoing an earlier run would hit the one the player has now, so for that only the rewards
    // are taken back.
    if (seller.undo && PaysForNow(order, row, seller)) seller.undo({row, order.TransactionID, 0, kept.Chosen});
    const auto missing = RewardUtil::ReduceReward(
        RewardUtil::MergeRewards(kept.RewardsDtos),
        {.Action = "refund", .Screen = "refund_window", .Source = row.Type, .Type = "material"},
        "refund." + order.TransactionID);
    // Kept for ReduceProp, which reads it once the order is cancelled.
    if (!missing.empty())
        Kept::Change(order.TransactionID, [&](OrderCustomRewardRecord& record) { record.Missing = missing; });
    OrderDataManager::CancelOrderRecord(order);
    // Saving and telling others wait for the commit, so neither happens for a refund that is
    // rolled back. The type is copied because the row may be gone by then.
    DBComponent::AfterCommit([type = row.Type] {
        BuiltinDataComponent::Instance().ImmediateExecutionSaveGameData();
        Fire(PurchaseCommonEventArgs{type});
    });
}

void Refund(const OrderRecord& order) {
    const auto row = DeliverGoodsUtility::FindGoods(order.ProductId);
    const SoldGoods* seller = row ? engine::Registry<SoldGoods>::Find(row->Type) : nullptr;
    // The order isn't cancelled here, so it is tried again when the server next lists it.
    if (!seller) return Log::Error("Nobody takes back product {} of order {}", order.ProductId, order.TransactionID);
    // The order is copied, so the steps work with its values as they were, whatever they do to the
    // stored record.
    DBComponent::DoSaveInTrans([&, order = order] { TakeBack(order, *row, *seller); });
}

// The server settles what was no longer there.
engine::Task<> ReduceProp(RefundOrderDto refund) {
    const OrderCustomRewardRecord kept = Kept::Find(refund.transactionID);
    if (kept.Missing.empty()) co_return;
    const auto& user = CurrentUserInfoManager::Instance();
    ReducePropAsk ask{refund.transactionID, refund.payFlag, {}, user.UserId, user.Channel};
    for (const RewardsDto& prop : kept.Missing)
        ask.props.push_back({prop.PropCode, prop.GetCount(), prop.PropCategory});
    const auto known = co_await RefundApi::ReduceProp(ask);
    // Cleared only after an answer; until then the list stays for the next start.
    if (known) Kept::Change(refund.transactionID, [](OrderCustomRewardRecord& record) { record.Missing.clear(); });
}

// Constructing this constant is what enters the refunds among the steps of the start.
const StartStep refunds(StartTurn::Loads, "the refunds", RefundManager::InitRefundOrder);

}  // namespace

engine::Task<> RefundManager::InitRefundOrder() {
    const auto& user = CurrentUserInfoManager::Instance();
    const RefundAsk ask{user.UserId, user.Channel};
    const auto refunded = co_await RefundApi::RefundList(ask);
    if (!refunded) co_return;
    for (const RefundOrderDto& refund : *refunded) {
        // Done even for an order without a record here. The id is captured by value, as the change
        // may run later.
        StoreNowOrLater([id = refund.transactionID] { EarlyOrders.Change([&](auto& early) { early.erase(id); }); });
        const OrderRecord* order = OrderDataManager::GetOrderRecord(refund.transactionID);
        if (!order) continue;
        // Cancelled orders skip the refund but still go on to ReduceProp, which may have props
        // left to send from an earlier start.
        if (order->Status != OrderRecord::Cancelled) Refund(*order);
        co_await ReduceProp(refund);
    }
}

}  // namespace kelvrax
