// Gives players what they have paid for: each order once, however often it is reported. The feature that sells a type
// of goods says how they are given. That runs in one transaction with the order's record, and only grants; what the
// player sees of it belongs into DBComponent::AfterCommit.
//   void GiveGems(const PaidGoods& goods) { ... }
//   REGISTER_GOODS(Currency, GiveGems);                      by the Type of their rows in the store
#pragma once

#include <string>

#include "data/tables/store/DataStore.h"
#include "engine/app/Registry.h"

namespace kelvrax {

struct OrderRecord;

struct PaidGoods {
    const StoreData& row;
    std::string orderId;
    std::int64_t expires = 0;  // ms; of a subscription
};
using GiveGoods = void (*)(const PaidGoods&);

#define REGISTER_GOODS(Type, give) \
    static const bool registered##Type = ::kelvrax::engine::Registry<::kelvrax::GiveGoods>::Add(#Type, give)

class DeliverGoodsUtility {
public:
    static bool CanDeliver(const std::string& productId);             // nobody may pay for what can't be given
    static const OrderRecord* Delivered(const std::string& orderId);  // none: not yet
    // False: nothing was given, and the order has to stay open.
    static bool DeliverGoods(const std::string& productId, const std::string& orderId, std::int64_t expires = 0);
};

}  // namespace kelvrax
