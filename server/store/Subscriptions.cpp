/*
 * Keeps subscriptions, one record for each product, that run seven days at a time. Subscribe adds
 * a period for each new order, SetRenewal says whether it goes on by itself, and TakeBack removes
 * a period when an order is refunded. They all read through Subscriptions::Get, which first
 * carries a renewing subscription on to the present. What Get carried on isn't stored by it, but
 * by those callers that store the record afterwards; the lists and Renew merely reckon it again.
 */
#include "server/store/Subscriptions.h"

#include <algorithm>

#include "data/EnumMaterial.h"
#include "server/Assets.h"
#include "server/Serve.h"

namespace kelvrax::server {
namespace {

constexpr const char* Stored = "subscription";
constexpr std::int64_t Period = 7ll * 24 * 3600 * 1000;  // ms

FirstSubscribeDto Subscribe(Caller& caller, const SubscribeDto& ask) {
    if (ask.productId.empty() || ask.orderId.empty()) throw Refusal(400, "The order is incomplete");
    Subscription subscription = Subscriptions::Get(caller, ask.productId);
    // Taken before the order is added. It is true again after every earlier order was taken back,
    // and false when a known order is reported again.
    const bool first = subscription.orders.empty();
    // The same order may be reported more than once: it adds no second period, and the answer
    // tells the end as it stands.
    if (std::find(subscription.orders.begin(), subscription.orders.end(), ask.orderId) == subscription.orders.end()) {
        subscription.orders.push_back(ask.orderId);
        subscription.lastPaid = caller.Milliseconds();
        // Paying early loses nothing: with 2 days left it then runs for 9, and one that ended long
        // ago runs for 7 from now.
        subscription.expires = std::max(subscription.expires, caller.Milliseconds()) + Period;
        subscription.renews = true;
        subscription.payFlag = ask.payFlag;
        caller.Store(Stored, subscription, ask.productId);
        caller.AllState().CopyAfterThis();  // nobody else knows that the card was paid for
    }
    return {first, subscription.expires};
}

ServerSubscribePurchaseDto ToDto(const std::string& productId, const Subscription& subscription) {
    return {productId,
            subscription.renews ? 0 : 1,
            subscription.expires,
            subscription.lastPaid,
            subscription.payFlag,
            subscription.lastPaid};
}

// The request isn't looked at. It is a template so that two calls with different requests can
// share it.
template <class Ask>
std::vector<ServerSubscribePurchaseDto> List(Caller& caller, const Ask&) {
    std::vector<ServerSubscribePurchaseDto> list;
    for (const auto& [productId, subscription] : Subscriptions::Running(caller))
        list.push_back(ToDto(productId, subscription));
    return list;
}

ServerSubscribePurchaseDto Renew(Caller& caller, const SubscriptionAsk& ask) {
    const Subscription subscription = Subscriptions::Get(caller, ask.productId);
    if (!subscription.Runs(caller)) throw Refusal(404, "There is no such subscription");
    return ToDto(ask.productId, subscription);
}

Nothing SetRenewal(Caller& caller, const SubscriptionAsk& ask, bool renews) {
    Subscription subscription = Subscriptions::Get(caller, ask.productId);
    // One that has run out can't be switched. If it could, turning renewal on would let Get fill
    // the whole gap since its end with periods; a new order starts from now instead.
    if (!subscription.Runs(caller)) throw Refusal(404, "There is no such subscription");
    subscription.renews = renews;
    caller.Store(Stored, subscription, ask.productId);
    return {};
}
Nothing StopRenewal(Caller& caller, const SubscriptionAsk& ask) {
    return SetRenewal(caller, ask, false);
}
Nothing ResumeRenewal(Caller& caller, const SubscriptionAsk& ask) {
    return SetRenewal(caller, ask, true);
}

const Serve subscribe(SubscribeRemoteApi::SyncChannelSubscribe, Subscribe),
    restored(SubscribeRemoteApi::SyncRestoreSubscribe, List<SubscribeDto>),
    expirations(SubscribeRemoteApi::SelectSubscribeExpirationList, List<SubscriptionAsk>),
    renewed(SubscribeRemoteApi::RenewPurchase, Renew),
    stopRenewal(SubscribeRemoteApi::CancelAutoSubscribe, StopRenewal),
    resumeRenewal(SubscribeRemoteApi::RestoreAutoSubscribe, ResumeRenewal);

}  // namespace

Subscription Subscriptions::Get(Caller& caller, const std::string& productId) {
    Subscription subscription = caller.Load<Subscription>(Stored, productId);
    // Adds whole periods until it runs again: ended 10 days ago, it gets two, was last paid 3 days
    // ago and ends in 4 days. An end of 0 stays out, as it would climb up from there week by week.
    while (subscription.renews && subscription.expires > 0 && !subscription.Runs(caller)) {
        subscription.lastPaid = subscription.expires;
        subscription.expires += Period;
    }
    return subscription;
}

std::map<std::string, Subscription> Subscriptions::Running(Caller& caller) {
    std::map<std::string, Subscription> running;
    for (const auto& [productId, stored] : caller.LoadAll<Subscription>(Stored)) {
        // Loaded again through Get, since the stored end may be past for one that renews.
        const Subscription subscription = Get(caller, productId);
        if (subscription.Runs(caller)) running.emplace(productId, subscription);
    }
    return running;
}

void Subscriptions::TakeBack(Caller& caller, const std::string& productId, const std::string& order) {
    Subscription subscription = Get(caller, productId);
    // An order that isn't in the record, or was taken back before, changes nothing, so no period
    // is removed twice. This also ends the call for refunded products that aren't subscriptions.
    if (std::erase(subscription.orders, order) == 0) return;
    subscription.expires -= Period;
    if (subscription.orders.empty()) {
        // Renewals may have moved the end on by more than the one period removed, so without
        // orders it ends now at the latest. Renewal must stop too, or the next Get would carry it
        // on again.
        subscription.expires = std::min(subscription.expires, caller.Milliseconds());
        subscription.renews = false;
        Assets::TakeBack(caller, EnumMaterial::AutoGrindTicket, fmt::format("card.{}.", productId));  // today's
    }
    caller.Store(Stored, subscription, productId);
}

}  // namespace kelvrax::server
