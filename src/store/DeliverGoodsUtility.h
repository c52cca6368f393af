// Gives players what they have paid for: each order once, however often it is reported. The feature that sells a type
// of goods says how they are given. That runs in one transaction with the order's record, and only grants; what the
// player sees of it belongs into DBComponent::AfterCommit.
//   void GiveMonthlyCard(const PaidGoods& goods) { ... }
//   void EndMonthlyCard(const PaidGoods& goods) { ... }
//   REGISTER_GOODS(MonthlyCard, GiveMonthlyCard, EndMonthlyCard);      by the Type of their rows in the store
// Each order notes what it has granted, so refunds take that back by themselves. What undoes the rest, like a card's
// days, comes as the third; pure goods need none.
#pragma once

#include <optional>
#include <string>

#include "data/player/AppMetricaDataDto.h"
#include "data/player/Value.h"
#include "data/tables/store/DataStore.h"
#include "engine/app/Registry.h"

namespace kelvrax {

struct PaidGoods {
    const StoreData& row;
    std::string orderId;
    std::int64_t expires = 0;                    // ms; of a subscription
    std::string chosen;                          // what the buyer chose, as it was given to MyIAPManager::Purchase
    std::optional<AppMetricaDataDto> gift = {};  // nobody has paid: where they come from instead
};
using GiveGoods = void (*)(const PaidGoods&);

struct SoldGoods {
    GiveGoods give;
    GiveGoods undo = nullptr;
    // Of goods that one owns or doesn't, like a pass: orders since then (ms) pay for them. While another one stands, a
    // refund leaves them to the player. Below 0: this row is no such goods.
    std::int64_t (*paidSince)(const StoreData& row) = nullptr;
    // Of what is sold for an event. Asked right before a payment: it may be over by then.
    bool (*isOnSale)(const StoreData& row) = nullptr;
    // Of orders that arrived since paidSince: this one has paid for an earlier run all the same.
    bool (*isLate)(const std::string& order) = nullptr;
    // Of what waits for the next run of its event if it is paid between two: its beginning, ms; 0: nobody knows it yet.
    // None: it can be used now.
    std::optional<std::int64_t> (*opensAt)(const StoreData& row) = nullptr;
};
constexpr std::int64_t ForGood(const StoreData&) {
    return 0;
}

#define REGISTER_GOODS(Type, ...)  \
    static const bool sold##Type = \
        ::kelvrax::engine::Registry<::kelvrax::SoldGoods>::Add(#Type, ::kelvrax::SoldGoods{__VA_ARGS__})

// Products that have no row in the store's table get one made: none where the product is somebody else's.
//   std::optional<StoreData> FindChapterPass(const std::string& productId) { ... }
//   REGISTER_PRODUCTS(FindChapterPass);
using FindProduct = std::optional<StoreData> (*)(const std::string& productId);

#define REGISTER_PRODUCTS(Find) \
    static const bool registered##Find = ::kelvrax::engine::Registry<::kelvrax::FindProduct>::Add(#Find, Find)

// What was paid too early: the product of each order, empty once its buyer has read when it opens.
inline constexpr Value<std::map<std::string, std::string>> EarlyOrders{"orders.early"};

class DeliverGoodsUtility {
public:
    static std::optional<StoreData> FindGoods(const std::string& productId);
    static bool CanDeliver(const std::string& productId);  // nobody may pay for what can't be given
    static bool IsOnSale(const std::string& productId);
    static std::optional<std::int64_t> OpensAt(const std::string& productId);
    // False: nothing was given, and the order has to stay open.
    static bool DeliverGoods(const std::string& productId, const std::string& orderId, std::int64_t expires = 0,
                             const std::string& chosen = "");
    // Without an order, as from a letter: belongs into the caller's transaction. Throws when nobody can give them.
    static void Give(const PaidGoods& goods);
};

}  // namespace kelvrax
