// Orders whose money went back. They stay in the list: who returns to an older copy of the player's file gives the
// goods back again.
#include "net/store/CNSApi.h"
#include "net/store/RefundApi.h"
#include "server/Serve.h"
#include "server/store/Orders.h"
#include "server/store/Subscriptions.h"

namespace kelvrax::server {
namespace {

Nothing TakeRefund(Caller& caller, const QuickRefundCallbackAsk& ask) {
    Order order = Orders::Get(caller, ask.orderId);
    if (order.refunded) return {};
    order.refunded = caller.Milliseconds();
    Orders::Store(caller, ask.orderId, order);
    Subscriptions::TakeBack(caller, order.productId, ask.orderId);
    return {};
}

std::vector<RefundOrderDto> ListRefunds(Caller& caller, const RefundAsk&) {
    std::vector<RefundOrderDto> refunded;
    for (const auto& [id, order] : Orders::All(caller))
        if (order.refunded) refunded.push_back({id, "CNS"});
    return refunded;
}

// What a member owes, by the order.
Nothing KeepMissing(Caller& caller, const ReducePropAsk& ask) {
    if (!Orders::Get(caller, ask.transactionID).refunded) throw Refusal(409, "The order wasn't refunded");
    caller.Store("refund.missing", ask.props, ask.transactionID);
    return {};
}

const Serve takeRefund(CNSApi::QuickRefundCallback, TakeRefund), list(RefundApi::RefundList, ListRefunds),
    keepMissing(RefundApi::ReduceProp, KeepMissing);

}  // namespace
}  // namespace kelvrax::server
