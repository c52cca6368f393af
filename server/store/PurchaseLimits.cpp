// Counts what players may buy only so often: by player, thing and span of time. And keeps which activities are open to
// them.
#include "data/player/gifts/GiftBagApi.h"
#include "server/Restored.h"
#include "server/Serve.h"

namespace kelvrax::server {
namespace {

struct Sale {  // by its order's id, or by its number where no order was paid
    std::string item;
    std::int64_t at = 0;  // ms
    std::int32_t count = 0;
    FIELDS(item, at, count)
};
constexpr const char* Sales = "limitedSale";
const Restored sales(Sales);

std::vector<GiftBagConfigDto> Limits(const Caller& caller) {
    return caller.Configured<std::vector<GiftBagConfigDto>>("giftBag.getLimitList");
}

int Count(Caller& caller, const LimitedItem& item) {
    int count = 0;
    for (const auto& [id, sale] : caller.LoadAll<Sale>(Sales))
        if (sale.item == item.Key() && sale.at >= item.startTime && sale.at < item.endTime) count += sale.count;
    return count;
}

GiftBagPurchaseDto Check(Caller& caller, const GiftBagMemberPurchaseReqDto& ask) {
    const int count = Count(caller, ask);
    for (const GiftBagConfigDto& limit : Limits(caller))
        if (limit.giftBagEnum == ask.giftBagEnum && limit.bagId == ask.bagId)
            return {count, count + ask.count <= limit.limitCount};
    return {count, true};
}

// What was paid counts in any case, so that nothing more can be bought.
GiftBagPurchaseDto Buy(Caller& caller, const GiftBagMemberPurchaseReqDto& ask) {
    if (ask.count < 1 || ask.startTime >= ask.endTime) throw Refusal(400, "Nothing that could be bought");
    const bool isPaid = !ask.transactionId.value_or("").empty();
    if (isPaid && caller.Has(Sales, *ask.transactionId)) return {Count(caller, ask), true};
    GiftBagPurchaseDto answer = Check(caller, ask);
    if (!answer.purchaseFlag && !isPaid) return answer;
    const std::string id = isPaid ? *ask.transactionId : fmt::format("#{}", caller.LoadAll<Sale>(Sales).size());
    // Who reports it late, after a day without a connection, has bought it within its span.
    const std::int64_t at = std::clamp(caller.Milliseconds(), ask.startTime, ask.endTime - 1);
    caller.Store(Sales, Sale{ask.Key(), at, ask.count}, id);
    answer.count += ask.count;
    return answer;
}

// It stays known: its purchase may be reported after it.
Nothing TakeBack(Caller& caller, const GiftBagMemberRefundReqDto& ask) {
    caller.Store(Sales, Sale(), ask.transactionId);
    return {};
}

GiftBagRespDto Tell(Caller& caller, const GiftBagMemberSearchReqDto& ask) {
    GiftBagRespDto answer{.query = ask.query};
    if (ask.query) answer.configDtoList = Limits(caller);
    for (const LimitedItem& item : ask.list)
        answer.giftBagMemberDtoList.push_back({item.giftBagEnum, item.bagId, Count(caller, item), true});
    return answer;
}

Nothing KeepUnlock(Caller& caller, const ActUnlockAsk& ask) {
    const std::string activity = std::to_string(ask.actId);
    if (!caller.Has("activityUnlocked", activity)) caller.Store("activityUnlocked", caller.Milliseconds(), activity);
    return {};
}
const Serve keepUnlock(GiftBagApi::SetActUnlock, KeepUnlock);

const Serve tell(GiftBagApi::GetPurchaseCountList, Tell), check(GiftBagApi::CheckPurchase, Check),
    buy(GiftBagApi::Purchase, Buy), takeBack(GiftBagApi::Refund, TakeBack);

}  // namespace
}  // namespace kelvrax::server
