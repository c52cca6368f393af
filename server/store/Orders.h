// What members have bought with real money, by the store's order ids.
#pragma once

#include "server/Caller.h"

namespace kelvrax::server {

struct Order {
    std::string productId, chosen;
    double price = 0;                                    // yuan
    std::int64_t paid = 0, delivered = 0, refunded = 0;  // ms; 0: not yet
    std::int32_t offered = 0;                            // its place among the open ones: the lowest is offered next
    FIELDS(productId, chosen, price, paid, delivered, refunded, offered)
};

class Orders {
public:
    static std::map<std::string, Order> All(Caller& caller);
    static Order Get(Caller& caller, const std::string& id);  // refuses where there is none
    static void Store(Caller& caller, const std::string& id, const Order& order);
};

}  // namespace kelvrax::server
