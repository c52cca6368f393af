#include "net/CNSApi.h"
#include "net/SubscribeRemoteApi.h"
#include "server/Serve.h"

namespace kelvrax::server {
namespace {

// ---- orders, by their id at the store

struct Order {
    std::string productId;
    std::int64_t paid = 0, delivered = 0;  // ms
    FIELDS(productId, paid, delivered)
};

Nothing TakePayment(Caller& caller, const QuickOrderCallbackAsk& ask) {
    const std::string productId = rec::FromJson<QuickOrderInfoDto>(ask.extrasParams).productId;
    if (ask.orderId.empty() || productId.empty()) throw Refusal(400, "The order is incomplete");
    if (!caller.Has("order", ask.orderId)) caller.Store("order", Order{productId, caller.Milliseconds()}, ask.orderId);
    return {};
}

CNSDeliveredRespDto FindUndelivered(Caller& caller, const Nothing&) {
    for (const auto& [id, order] : caller.LoadAll<Order>("order"))
        if (!order.delivered) return {id, order.productId};
    return {};
}

CNSPurchaseRespDto MarkDelivered(Caller& caller, const PurchaseReport& report) {
    if (!caller.Has("order", report.orderId)) throw Refusal(404, "There is no such order");
    Order order = caller.Load<Order>("order", report.orderId);
    if (!order.delivered) order.delivered = caller.Milliseconds();
    caller.Store("order", order, report.orderId);
    return {report.orderId, order.productId};
}

const Serve takePayment(CNSApi::QuickOrderCallback, TakePayment), findUndelivered(CNSApi::GetUnDeliveredOrders, FindUndelivered),
    markDelivered(CNSApi::DoPurchase, MarkDelivered);

// ---- subscriptions, by their product

constexpr std::int64_t Period = 30ll * 24 * 3600 * 1000;  // ms

struct Subscription {
    std::int64_t expires = 0, lastPaid = 0;  // ms
    bool renews = true;
    std::string payFlag;
    std::vector<std::string> orders;
    FIELDS(expires, lastPaid, renews, payFlag, orders)
};

// As it stands now: one that renews itself has done so.
Subscription Current(Caller& caller, const std::string& productId) {
    Subscription subscription = caller.Load<Subscription>("subscription", productId);
    while (subscription.renews && subscription.expires > 0 && subscription.expires <= caller.Milliseconds()) {
        subscription.lastPaid = subscription.expires;
        subscription.expires += Period;
    }
    return subscription;
}

ServerSubscribePurchaseDto ToDto(const std::string& productId, const Subscription& subscription) {
    return {productId, subscription.renews ? 0 : 1, subscription.expires, subscription.lastPaid, subscription.payFlag, subscription.lastPaid};
}

std::vector<ServerSubscribePurchaseDto> List(Caller& caller) {
    std::vector<ServerSubscribePurchaseDto> list;
    for (const auto& [productId, stored] : caller.LoadAll<Subscription>("subscription")) {
        const Subscription subscription = Current(caller, productId);
        if (subscription.expires > caller.Milliseconds()) list.push_back(ToDto(productId, subscription));
    }
    return list;
}

FirstSubscribeDto Subscribe(Caller& caller, const SubscribeDto& ask) {
    if (ask.productId.empty() || ask.orderId.empty()) throw Refusal(400, "The order is incomplete");
    Subscription subscription = Current(caller, ask.productId);
    const bool first = subscription.orders.empty();
    if (std::find(subscription.orders.begin(), subscription.orders.end(), ask.orderId) == subscription.orders.end()) {
        subscription.orders.push_back(ask.orderId);
        subscription.lastPaid = caller.Milliseconds();
        subscription.expires = std::max(subscription.expires, caller.Milliseconds()) + Period;
        subscription.renews = true;
        subscription.payFlag = ask.payFlag;
        caller.Store("subscription", subscription, ask.productId);
    }
    return {first, subscription.expires};
}

std::vector<ServerSubscribePurchaseDto> Restore(Caller& caller, const SubscribeDto&) { return List(caller); }
std::vector<ServerSubscribePurchaseDto> Select(Caller& caller, const SubscriptionAsk&) { return List(caller); }

ServerSubscribePurchaseDto Renew(Caller& caller, const SubscriptionAsk& ask) {
    const Subscription subscription = Current(caller, ask.productId);
    if (subscription.expires <= caller.Milliseconds()) throw Refusal(404, "There is no such subscription");
    return ToDto(ask.productId, subscription);
}

Nothing SetRenewal(Caller& caller, const SubscriptionAsk& ask, bool renews) {
    Subscription subscription = Current(caller, ask.productId);
    if (subscription.expires <= caller.Milliseconds()) throw Refusal(404, "There is no such subscription");
    subscription.renews = renews;
    caller.Store("subscription", subscription, ask.productId);
    return {};
}
Nothing StopRenewal(Caller& caller, const SubscriptionAsk& ask) { return SetRenewal(caller, ask, false); }
Nothing ResumeRenewal(Caller& caller, const SubscriptionAsk& ask) { return SetRenewal(caller, ask, true); }

const Serve subscribe(SubscribeRemoteApi::SyncChannelSubscribe, Subscribe), restore(SubscribeRemoteApi::SyncRestoreSubscribe, Restore),
    select(SubscribeRemoteApi::SelectSubscribeExpirationList, Select), renew(SubscribeRemoteApi::RenewPurchase, Renew),
    stopRenewal(SubscribeRemoteApi::CancelAutoSubscribe, StopRenewal), resumeRenewal(SubscribeRemoteApi::RestoreAutoSubscribe, ResumeRenewal);

}  // namespace
}  // namespace kelvrax::server
