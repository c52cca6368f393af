/*
 * Takes a purchase from the tap to the delivered goods. Buy clears up earlier doubts about the
 * product, lets the channel take the money and passes the paid order to DoShipping, which gives
 * the goods and then reports the order to the server. Orders the server still holds open take the
 * same way through DeliverOpenOrders, which serves the regular check, the restore and a repeated
 * purchase. UnsurePayments links these paths: it holds the products for which a payment or
 * delivery ended in doubt.
 */
#include "store/QuickPayManager.h"

#include <map>
#include <set>

#include "data/player/CurrentUserInfoManager.h"
#include "data/player/gifts/GiftBags.h"
#include "data/player/store/OrderDataManager.h"
#include "engine/app/Events.h"
#include "engine/app/Session.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/base/While.h"
#include "engine/device/Device.h"
#include "engine/motion/Waits.h"
#include "engine/record/Json.h"
#include "framework/ServerTimeComponent.h"
#include "framework/events/PurchaseEvents.h"
#include "net/channel/DesktopChannel.h"
#include "net/store/CNSApi.h"
#include "net/store/SubscribeRemoteApi.h"
#include "store/DeliverGoodsUtility.h"
#include "store/MyIAPManager.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {
namespace {

using engine::Log;
using engine::Task;

std::string NewOrderNumber() {
    // The random part tells apart two orders of one player within the same second. Member 42 at
    // second 1700000000 with a 7 gives "cp4217000000007".
    return fmt::format("cp{}{}{}", CurrentUserInfoManager::Instance().MemberId,
                       ServerTimeComponent::GetServerTimeTotalSeconds(), engine::Random::Range(0, 1000));
}

// From now on the server takes the order for settled.
void Report(const OrderRecord& order) {
    // Waves and worlds are those in the order's record, while channel and version are those at the
    // time of sending.
    CNSApi::DoPurchase.Send({.orderId = order.TransactionID,
                             .channel = CurrentUserInfoManager::Instance().Channel,
                             .maxWave = order.MaxWave,
                             .worldId = order.WorldId,
                             .maxWaveHard = order.MaxWaveHard,
                             .worldIdHard = order.WorldIdHard,
                             .maxWaveHell = order.MaxWaveHell,
                             .worldIdHell = order.WorldIdHell,
                             .loginVersion = std::string(engine::Device::Version())});
}

// Another run of a pack may sell other goods as the same product, and each run of a pass sells its own. Personal offers
// have no row, and so no pack.
std::string GoodsNow(const std::string& productId) {
    // The result is a mark to compare, not something to show: the bag's material where there is a
    // bag, else the start of the seller's run as text, else nothing. Two empty marks count as the
    // same goods.
    const auto row = DeliverGoodsUtility::FindGoods(productId);
    const DRSettingGiftBag* bag = row && row->Id ? GiftBags::OfStore(row->Id) : nullptr;
    if (bag) return bag->MaterialId;
    const SoldGoods* seller = row ? engine::Registry<SoldGoods>::Find(row->Type) : nullptr;
    return seller && seller->paidSince ? std::to_string(seller->paidSince(*row)) : "";
}

// What was paid without an answer may have gone through all the same, and what couldn't be given yet is paid.
struct UnsurePayments : engine::Singleton<UnsurePayments> {
    // Being in the map is what makes Buy look for open orders first, whatever the value. False
    // stands for a failed payment or a subscription without an answer, true for goods that
    // DeliverGoods didn't give.
    std::map<std::string, bool> products;  // whether the server has answered
};

// The products that are paid for and can't be given yet. None: the server gave no answer, so there may be more.
Task<std::optional<std::set<std::string>>> DeliverOpenOrders() {
    static bool isLooking = false;
    while (isLooking) co_await engine::Frames();  // of two who look at once, each would see a part
    // Holds the flag until the coroutine ends, whichever way it returns, so those waiting above
    // get their turn.
    const engine::While looking(isLooking);
    std::set<std::string> checked, left;
    while (true) {
        const auto order = co_await CNSApi::GetUnDeliveredOrders();
        if (!order) {
            Log::Debug("[CNSController] CheckUnDeliveredOrders errorCode: {}", order.Code());
            co_return std::nullopt;
        }
        // The server hands out one order at a time, and one that couldn't be delivered stays open
        // and comes back. Its second appearance ends the search: with answers A, B, B, where B
        // can't be given, the result holds the product of B. Without this check the loop would go
        // on asking for B.
        if (order->transactionId.empty() || !checked.insert(order->transactionId).second) co_return left;
        Log::Debug("[CNSController] CheckUnDeliveredOrders >>>>> 补单 {}", order->transactionId);
        co_await QuickPayManager::DoShipping(order->productId, order->transactionId, order->chosen);
        // DoShipping returns nothing, so the record of the order tells whether it was delivered.
        if (!OrderDataManager::GetOrderRecord(order->transactionId)) left.insert(order->productId);
    }
}

void TellWhyNotGiven(const std::string& productId) {
    // False means that no answer came. Otherwise the goods were refused, and whether they are
    // still on sale picks the message.
    if (!UnsurePayments::Instance().products[productId]) return ShowNoAnswer();
    ShowTip(DeliverGoodsUtility::IsOnSale(productId) ? "common.file.trouble" : "The event has ended.");
}

// Whether it may be sold once more.
Task<bool> HasNotCome(std::string productId) {
    // Remembered before the search, since the search itself may deliver the doubtful order. A
    // different last id afterwards means that the goods have come, so the purchase ends without a
    // second payment and without a failure event.
    const std::string last = OrderDataManager::IdOfLast(productId);
    const NetWait wait;
    const auto left = co_await DeliverOpenOrders();
    if (OrderDataManager::IdOfLast(productId) != last) co_return false;
    const bool mayPay = left && !left->contains(productId);
    if (!mayPay) {
        Fire(PurchaseFailedEventArgs{productId});
        left ? TellWhyNotGiven(productId) : ShowNoAnswer();
    }
    co_return mayPay;
}

Task<> Buy(std::string productId, std::string chosen) {
    const auto product = MyIAPManager::TryGetProductInfo(productId);
    if (!product) co_return;
    // Asked before the channel is, so that no money is taken for goods that nobody can give.
    if (!DeliverGoodsUtility::CanDeliver(productId)) {
        Fire(PurchaseFailedEventArgs{productId});
        co_return ShowTip("This feature is not available yet.");
    }
    if (UnsurePayments::Instance().products.contains(productId)) {
        const bool mayPay = co_await HasNotCome(productId);
        if (!mayPay) co_return;
    }
    const ChannelOrder order{product->name, product->price, NewOrderNumber(),
                             rec::ToJson(QuickOrderInfoDto{productId, chosen}),
                             [productId, goods = GoodsNow(productId)] {
                                 return GoodsNow(productId) == goods && DeliverGoodsUtility::IsOnSale(productId);
                             }};
    const ChannelPayment payment = co_await DesktopChannel::Pay(order);
    if (payment.result == ChannelPayment::Paid) {
        Log::Debug("Quick-onPaySuccess:{}", payment.orderId);
        co_await QuickPayManager::DoShipping(productId, payment.orderId, chosen);
        const bool hasCome = OrderDataManager::GetOrderRecord(payment.orderId);
        // True would mean that the server answered but the goods couldn't be given, so the message
        // about a missing answer is kept for false.
        if (!hasCome && !UnsurePayments::Instance().products[productId]) ShowNoAnswer();
        co_return;
    }
    Log::Debug("{}: {}", order.cpOrderID, payment.problem);
    // A failed payment may still have gone through, so the next purchase of this product looks for
    // open orders first. A cancelled one leaves no such doubt.
    if (payment.result == ChannelPayment::Failed) UnsurePayments::Instance().products[productId] = false;
    if (payment.result == ChannelPayment::Cancelled)
        Fire(PurchaseOverEventArgs{});
    else
        Fire(PurchaseFailedEventArgs{productId});
    ShowTip(payment.problem);
}

}  // namespace

void QuickPayManager::Purchase(const std::string& productId, const std::string& chosen) {
    // Buy takes its strings by value, because it goes on after this call has returned and the
    // caller's may be gone by then.
    Buy(productId, chosen).Start();
}

// The payment and the search for open orders may both come with it: what is delivered already is only reported.
Task<> QuickPayManager::DoShipping(std::string productId, std::string orderId, std::string chosen) {
    std::int64_t expires = 0;
    const std::optional<StoreData> row = DeliverGoodsUtility::FindGoods(productId);
    // An order that is recorded already has its period, so the server isn't asked again and
    // expires stays 0.
    if (row && row->IsSubscribe && !OrderDataManager::GetOrderRecord(orderId)) {
        const auto& user = CurrentUserInfoManager::Instance();
        const SubscribeDto ask{.productId = productId,
                               .orderId = orderId,
                               .googleUserId = user.UserId,
                               .channel = user.Channel,
                               .payFlag = "CNS",
                               .purchaseToken = orderId,
                               .isTestPurchase = false};
        const auto period = co_await SubscribeRemoteApi::SyncChannelSubscribe(ask);
        if (!period) {
            // The order stays unreported and therefore open, so a later search can try it again.
            UnsurePayments::Instance().products[productId] = false;
            co_return Log::Warning("SyncSubscribe failed with code {}", period.Code());
        }
        expires = period->ExpiryTimeMillis;
    }
    // Reporting has to follow the delivery: the server closes the order on it, and goods that
    // failed after a report would not be offered again.
    if (DeliverGoodsUtility::DeliverGoods(productId, orderId, expires, chosen))
        Report(*OrderDataManager::GetOrderRecord(orderId));
    else
        UnsurePayments::Instance().products[productId] = true;
}

Task<> CNSController::CheckUnDeliveredOrders() {
    co_await DeliverOpenOrders();
}

Task<> CNSController::RestorePurchases() {
    std::optional<std::set<std::string>> left;
    {
        // The block ends the wait before a message is shown.
        const NetWait wait;
        left = co_await DeliverOpenOrders();
    }
    if (!left) co_return ShowNoAnswer();
    // Several products may be left, but one message is shown, for the first id in the order of the
    // set.
    left->empty() ? ShowTip("Purchases checked", 2) : TellWhyNotGiven(*left->begin());
}

}  // namespace kelvrax
