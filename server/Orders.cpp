// What was bought with real money, until the game has delivered it.
#include <algorithm>

#include "net/CNSApi.h"
#include "server/Serve.h"

namespace kelvrax::server {
namespace {

struct Order {  // by its id at the store
    std::string productId;
    std::int64_t paid = 0, delivered = 0;  // ms
    std::int32_t offered = 0;              // how often the game was told to deliver it
    FIELDS(productId, paid, delivered, offered)
};

Nothing TakePayment(Caller& caller, const QuickOrderCallbackAsk& ask) {
    const std::string productId = rec::FromJson<QuickOrderInfoDto>(ask.extrasParams).productId;
    if (ask.orderId.empty() || productId.empty()) throw Refusal(400, "The order is incomplete");
    if (!caller.Has("order", ask.orderId)) caller.Store("order", Order{productId, caller.Milliseconds()}, ask.orderId);
    return {};
}

// One at a time, and in turns: an order that the game can't deliver doesn't hold up the others.
CNSDeliveredRespDto FindUndelivered(Caller& caller, const Nothing&) {
    auto orders = caller.LoadAll<Order>("order");
    std::erase_if(orders, [](const auto& entry) { return entry.second.delivered != 0; });
    const auto next = std::ranges::min_element(orders, {}, [](const auto& entry) { return entry.second.offered; });
    if (next == orders.end()) return {};
    auto& [id, order] = *next;
    ++order.offered;
    caller.Store("order", order, id);
    return {id, order.productId};
}

CNSPurchaseRespDto MarkDelivered(Caller& caller, const PurchaseReport& report) {
    if (!caller.Has("order", report.orderId)) throw Refusal(404, "There is no such order");
    Order order = caller.Load<Order>("order", report.orderId);
    if (!order.delivered) order.delivered = caller.Milliseconds();
    caller.Store("order", order, report.orderId);
    return {report.orderId, order.productId};
}

const Serve takePayment(CNSApi::QuickOrderCallback, TakePayment),
    findUndelivered(CNSApi::GetUnDeliveredOrders, FindUndelivered), markDelivered(CNSApi::DoPurchase, MarkDelivered);

}  // namespace
}  // namespace kelvrax::server
