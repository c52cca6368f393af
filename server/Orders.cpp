#include "net/CNSApi.h"
#include "server/Serve.h"

namespace kelvrax::server {
namespace {

struct Order {  // by its id at the store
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

const Serve takePayment(CNSApi::QuickOrderCallback, TakePayment),
    findUndelivered(CNSApi::GetUnDeliveredOrders, FindUndelivered), markDelivered(CNSApi::DoPurchase, MarkDelivered);

}  // namespace
}  // namespace kelvrax::server
