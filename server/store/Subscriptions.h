// The subscriptions of a member, by their product.
#pragma once

#include "net/store/SubscribeRemoteApi.h"
#include "server/Caller.h"

namespace kelvrax::server {

struct Subscription {
    std::int64_t expires = 0, lastPaid = 0;  // ms
    bool renews = true;
    std::string payFlag;
    std::vector<std::string> orders;
    FIELDS(expires, lastPaid, renews, payFlag, orders)

    bool Runs(const Caller& caller) const { return expires > caller.Milliseconds(); }
};

class Subscriptions {
public:
    static Subscription Get(Caller& caller, const std::string& productId);  // one that renews itself has done so
    static std::map<std::string, Subscription> Running(Caller& caller);
    static void TakeBack(Caller& caller, const std::string& productId, const std::string& order);  // was paid back
};

}  // namespace kelvrax::server
