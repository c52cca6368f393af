/*
 * Looks up orders and changes what is stored with them. A refund only sets a status, so
 * GetStanding filters cancelled orders out, and GetLastOf and IdOfLast build on it; GetLast and
 * FindHasTodayOrder see cancelled ones too. The pointers handed out lead into the collection
 * itself and are not copies.
 */
#include "data/player/store/OrderDataManager.h"

#include <algorithm>

#include "framework/ServerTimeComponent.h"

namespace kelvrax {

void OrderDataManager::CancelOrderRecord(const OrderRecord& orderRecord) {
    Collection<OrderRecord>::Change(orderRecord._id, [](OrderRecord& order) { order.Status = OrderRecord::Cancelled; });
}

const OrderRecord* OrderDataManager::GetOrderRecord(const std::string& orderId) {
    return Records<&OrderRecord::TransactionID>::Get(orderId);
}

const OrderRecord* OrderDataManager::GetLast() {
    const auto& orders = Collection<OrderRecord>::All();
    // The entry with the highest key, whatever its product or status.
    return orders.empty() ? nullptr : &orders.rbegin()->second;
}

std::vector<const OrderRecord*> OrderDataManager::GetStanding(const std::string& productId) {
    std::vector<const OrderRecord*> standing;
    for (const auto& [id, order] : Collection<OrderRecord>::All())
        if (order.ProductId == productId && order.Status != OrderRecord::Cancelled) standing.push_back(&order);
    return standing;
}

const OrderRecord* OrderDataManager::GetLastOf(const std::string& productId) {
    const auto standing = GetStanding(productId);
    // The vector ends here, but the record that it points to belongs to the collection.
    return standing.empty() ? nullptr : standing.back();
}

std::string OrderDataManager::IdOfLast(const std::string& productId) {
    const OrderRecord* last = GetLastOf(productId);
    return last ? last->TransactionID : "";
}

void OrderDataManager::AddGiven(const std::string& orderId, const std::vector<RewardsDto>& given) {
    // Both an empty id and an unknown one end here without a change.
    const OrderRecord* order = orderId.empty() ? nullptr : GetOrderRecord(orderId);
    if (!order) return;
    Records<&OrderCustomRewardRecord::TransactionID>::Change(orderId, [&](OrderCustomRewardRecord& kept) {
        kept.ProductId = order->ProductId;
        // Appends, so a second claim adds to the first instead of replacing it.
        std::ranges::copy(given, std::back_inserter(kept.RewardsDtos));
    });
}

bool OrderDataManager::FindHasTodayOrder() {
    // A sliding span, not the calendar day: at 1000000, deliveries from 913600 on count.
    const std::int64_t dayAgo = DateTimeUtility::TotalSecondsLong(ServerTimeComponent::GetServerTime()) - 86400;
    return std::ranges::any_of(Collection<OrderRecord>::All(),
                               [&](const auto& entry) { return entry.second.RechargeTime >= dayAgo; });
}

}  // namespace kelvrax
