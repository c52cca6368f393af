#include "data/player/store/OrderDataManager.h"

#include <algorithm>

#include "framework/ServerTimeComponent.h"

namespace kelvrax {

void OrderDataManager::CancelOrderRecord(const OrderRecord& orderRecord) {
    Collection<OrderRecord>::Change(orderRecord._id, [](OrderRecord& order) { order.Status = OrderRecord::Cancelled; });
}

const OrderRecord* OrderDataManager::GetOrderRecord(const std::string& productId, const std::string& orderId) {
    for (const auto& [id, order] : Collection<OrderRecord>::All())
        if (order.TransactionID == orderId && order.ProductId == productId) return &order;
    return nullptr;
}

const OrderRecord* OrderDataManager::GetLast() {
    const auto& orders = Collection<OrderRecord>::All();
    return orders.empty() ? nullptr : &orders.rbegin()->second;
}

const OrderRecord* OrderDataManager::GetLastOf(const std::string& productId) {
    const OrderRecord* last = nullptr;
    for (const auto& [id, order] : Collection<OrderRecord>::All())
        if (order.ProductId == productId && order.Status != OrderRecord::Cancelled) last = &order;
    return last;
}

bool OrderDataManager::FindHasTodayOrder() {
    const std::int64_t dayAgo = DateTimeUtility::TotalSecondsLong(ServerTimeComponent::GetServerTime()) - 86400;
    return std::ranges::any_of(Collection<OrderRecord>::All(),
                               [&](const auto& entry) { return entry.second.RechargeTime >= dayAgo; });
}

}  // namespace kelvrax
