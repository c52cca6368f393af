// The game delivers what was bought, and says so: until then the order stays open.
#include "server/store/Orders.h"

#include <algorithm>

#include "net/store/CNSApi.h"
#include "server/Serve.h"

namespace kelvrax::server {
namespace {

constexpr const char* StoredOrder = "order";

Nothing TakePayment(Caller& caller, const QuickOrderCallbackAsk& ask) {
    const auto info = rec::FromJson<QuickOrderInfoDto>(ask.extrasParams);
    if (ask.orderId.empty() || info.productId.empty()) throw Refusal(400, "The order is incomplete");
    if (caller.Has(StoredOrder, ask.orderId)) return {};
    Orders::Store(caller, ask.orderId, {info.productId, info.chosen, ask.amount, caller.Milliseconds()});
    caller.AllState().CopyAfterThis();  // what was paid has a record nowhere else
    return {};
}

// One at a time, and in turns: what was offered goes behind all others. So an order that the game can't deliver doesn't
// hold them up, and whoever is offered one for the second time knows them all.
CNSDeliveredRespDto FindUndelivered(Caller& caller, const Nothing&) {
    auto orders = Orders::All(caller);
    std::erase_if(orders, [](const auto& entry) { return entry.second.delivered != 0 || entry.second.refunded != 0; });
    const auto [next, last] =
        std::ranges::minmax_element(orders, {}, [](const auto& entry) { return entry.second.offered; });
    if (next == orders.end()) return {};
    auto& [id, order] = *next;
    order.offered = last->second.offered + 1;
    Orders::Store(caller, id, order);
    return {id, order.productId, order.chosen};
}

CNSPurchaseRespDto MarkDelivered(Caller& caller, const PurchaseReport& report) {
    Order order = Orders::Get(caller, report.orderId);
    if (!order.delivered) order.delivered = caller.Milliseconds();
    Orders::Store(caller, report.orderId, order);
    return {report.orderId, order.productId};
}

const Serve takePayment(CNSApi::QuickOrderCallback, TakePayment),
    findUndelivered(CNSApi::GetUnDeliveredOrders, FindUndelivered), markDelivered(CNSApi::DoPurchase, MarkDelivered);

}  // namespace

std::map<std::string, Order> Orders::All(Caller& caller) {
    return caller.LoadAll<Order>(StoredOrder);
}

Order Orders::Get(Caller& caller, const std::string& id) {
    if (!caller.Has(StoredOrder, id)) throw Refusal(404, "There is no such order");
    return caller.Load<Order>(StoredOrder, id);
}

void Orders::Store(Caller& caller, const std::string& id, const Order& order) {
    caller.Store(StoredOrder, order, id);
}

}  // namespace kelvrax::server
