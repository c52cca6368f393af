// Personal offers. The configuration says what there is for everybody now; what a player was offered stays theirs, as
// it was, until its time is over for them.
#include "net/store/IntelligentOfferApi.h"
#include "server/Serve.h"
#include "server/store/Orders.h"

namespace kelvrax::server {
namespace {

struct BoughtGift {
    std::int64_t offerId = 0, giftId = 0;
    FIELDS(offerId, giftId)
};
constexpr const char *Offered = "promotion.offer", *Bought = "promotion.bought";  // by offer; by the order's id

// Once unlocked, an offer runs for its own duration, even beyond the common end: unlocked at 5,000
// with a duration of 3,000 it is over at 8,000, though endTime may be 6,000. One that was never
// unlocked is over at endTime.
bool IsOver(const Caller& caller, const IntelligentOfferInfo& offer) {
    const std::int64_t end = offer.unlockTime ? offer.unlockTime + offer.showDuration : offer.endTime;
    return caller.Milliseconds() >= end;
}

// Without what was paid back.
int CountBought(Caller& caller, std::int64_t offerId, std::int64_t giftId) {
    const auto orders = Orders::All(caller);
    int count = 0;
    for (const auto& [id, gift] : caller.LoadAll<BoughtGift>(Bought)) {
        // A purchase whose order isn't in the list counts too; it is left out only when the order
        // is found and marked as refunded. So a refund makes room under the limit again.
        const auto order = orders.find(id);
        const bool isRefunded = order != orders.end() && order->second.refunded;
        if (gift.offerId == offerId && gift.giftId == giftId && !isRefunded) ++count;
    }
    return count;
}

PromRespDto ListOffers(Caller& caller, const std::vector<PromoReqDto>&) {
    for (const IntelligentOfferInfo& offer :
         caller.Configured<PromRespDto>("promotion.getPromoOfferList").offerDtoList) {
        const std::string id = std::to_string(offer.offerId);
        // Stored once and not overwritten, so later changes to the configuration don't reach an
        // offer that a player already has, nor is its unlock time lost.
        if (!caller.Has(Offered, id)) caller.Store(Offered, offer, id);
    }
    PromRespDto answer;
    for (auto& [id, offer] : caller.LoadAll<IntelligentOfferInfo>(Offered)) {
        // What is over is left out of the answer but stays stored. Otherwise the loop above would
        // store it afresh, without its unlock time, while the configuration still names it.
        if (IsOver(caller, offer)) continue;
        // The counts are reckoned for each answer and not stored, so purchases and refunds since
        // the last listing are in them.
        for (OfferGiftInfo& gift : offer.giftPackageDtoList)
            gift.purchaseCount = CountBought(caller, offer.offerId, gift.giftId);
        answer.offerDtoList.push_back(std::move(offer));
    }
    return answer;
}

// Starts the player's own time for an offer, which IsOver then reckons with. Ids that ListOffers
// never stored are passed over, and the rest of the list is still handled.
Nothing KeepTold(Caller& caller, const std::vector<OfferLogReqDto>& ask) {
    for (const OfferLogReqDto& told : ask) {
        const std::string id = std::to_string(told.offerId);
        if (!caller.Has(Offered, id)) continue;
        auto offer = caller.Load<IntelligentOfferInfo>(Offered, id);
        if (offer.unlockTime) continue;  // on another device, before
        // The time comes from the game, so it is held within the offer's span: with a span from
        // 1,000 to 6,000, a told 9,000 becomes 6,000. This needs a startTime that isn't after
        // endTime.
        offer.unlockTime = std::clamp(told.unlockTime, offer.startTime, offer.endTime);
        caller.Store(Offered, offer, id);
    }
    return {};
}

// A gift that the offer doesn't contain is answered like an offer that is over, without a count.
// The reasons go out as numbers: 0, 1 and 2.
PromCheckRespDto CheckGift(Caller& caller, const PromoCheckUserGiftPurchaseReqDto& ask) {
    enum Reason { None, Over, SoldOut };
    const auto offer = caller.Load<IntelligentOfferInfo>(Offered, std::to_string(ask.offerId));
    const auto gift = std::ranges::find(offer.giftPackageDtoList, ask.giftId, &OfferGiftInfo::giftId);
    if (gift == offer.giftPackageDtoList.end() || IsOver(caller, offer)) return {false, Over};
    const int count = CountBought(caller, ask.offerId, ask.giftId);
    // A limit below 1 means that there is none. With a limit of 2, a count of 1 leaves one more
    // and a count of 2 is sold out.
    const bool isLeft = gift->purchaseLimit < 1 || count < gift->purchaseLimit;
    return {isLeft, isLeft ? None : SoldOut, count};
}

Nothing KeepPurchase(Caller& caller, const PromoUserGiftPurchaseReqDto& ask) {
    if (ask.transactionId.empty()) throw Refusal(400, "No order was named");
    // Stored under the order's id, so the same purchase reported twice is one entry and counts
    // once. The limit isn't asked here; that is what CheckGift is for.
    caller.Store(Bought, BoughtGift{ask.offerId, ask.giftId}, ask.transactionId);
    return {};
}

PromoGiftPackageInfoDto TellWhatWasBought(Caller& caller, const PromoTransactionAsk& ask) {
    if (!caller.Has(Bought, ask.transactionId)) return {};
    const auto bought = caller.Load<BoughtGift>(Bought, ask.transactionId);
    // Read from the player's stored offer and not from the configuration, so a gift can still be
    // told after its offer is over. An unknown order or gift gives an empty answer.
    const auto offer = caller.Load<IntelligentOfferInfo>(Offered, std::to_string(bought.offerId));
    const auto gift = std::ranges::find(offer.giftPackageDtoList, bought.giftId, &OfferGiftInfo::giftId);
    if (gift == offer.giftPackageDtoList.end()) return {};
    return {offer.offerId, *gift};
}

// One order that wasn't refunded is enough; whoever got everything paid back has no tag.
std::vector<std::string> PaidTags(Caller& caller, const Nothing&) {
    for (const auto& [id, order] : Orders::All(caller))
        if (!order.refunded) return {"payer"};
    return {};
}

Nothing CountPush(Caller& caller, const Nothing&) {
    constexpr const char* Pushed = "specialOffers.pushed";
    caller.Store(Pushed, caller.Load<std::int32_t>(Pushed) + 1);
    return {};
}

const Serve listOffers(IntelligentOfferApi::GetIntelligentOfferList, ListOffers),
    keepTold(IntelligentOfferApi::InsertUserOfferLog, KeepTold),
    checkGift(IntelligentOfferApi::CheckPurchaseByPromo, CheckGift),
    keepPurchase(IntelligentOfferApi::InsertUserGiftPurchase, KeepPurchase),
    tellBought(IntelligentOfferApi::CheckTransactionId, TellWhatWasBought),
    paidTags(IntelligentOfferApi::GetPromoPaidTag, PaidTags),
    countPush(IntelligentOfferApi::UploadSpecialOffersPushNum, CountPush);

}  // namespace
}  // namespace kelvrax::server
