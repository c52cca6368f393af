/*
 * Keeps in memory how often limited items were bought and may be bought, and brings both in line
 * with the game server. Limits come from storage at first and are replaced when the server sends
 * new ones. A count belongs to the span that starts at the item's startTime, so another span
 * begins at 0. CheckPurchase asks before a purchase; Purchase reports it and raises the count here
 * after the commit. Until the server has answered, the count here can be ahead of its own.
 */
#include "data/player/gifts/PurchaseLimits.h"

#include "data/player/Value.h"
#include "data/player/rewards/Trade.h"
#include "engine/app/Session.h"
#include "framework/ServerTimeComponent.h"
#include "framework/storage/StoreNowOrLater.h"

namespace kelvrax {
namespace {

struct GiftBagLimitDto {
    std::string updateDate;  // the day on which the server sent it
    std::vector<GiftBagConfigDto> giftBagConfigList;
    FIELDS(updateDate, giftBagConfigList)
};
const Value<GiftBagLimitDto> Known{"giftBagLimit.giftBagConfigList"};

struct Counts : engine::Singleton<Counts> {
    struct Count {
        std::int64_t since = 0;  // the start of its span
        int bought = 0;
    };
    std::map<std::string, int> limits;
    std::map<std::string, Count> counts;

    void Take(const std::vector<GiftBagConfigDto>& list) {
        limits.clear();
        // The key has to be put together as in LimitedItem::Key, or no limit would be found.
        for (const GiftBagConfigDto& limit : list)
            limits.emplace(limit.giftBagEnum + "_" + limit.bagId, limit.limitCount);  // the first one counts
    }

private:
    void InitData() override { Take(Known.Get().giftBagConfigList); }  // until the server sends them
};

// Others may be on their way, so what the server accepts never lowers the count.
void Counted(const GiftBagMemberPurchaseReqDto& ask, const GiftBagPurchaseDto& answer, Grant&) {
    Counts::Count& count = Counts::Instance().counts[ask.Key()];
    // A late answer about an earlier span must not replace the count of the newer one.
    if (count.since > ask.startTime) return;
    // With 3 counted here and an accepted answer of 2, the 3 stays. A refusal, or the first answer
    // of a new span, sets the server's number even where it is lower.
    const bool isSame = count.since == ask.startTime && answer.purchaseFlag;
    count = {ask.startTime, isSame ? std::max(count.bought, answer.count) : answer.count};
}
const Trade purchase(GiftBagApi::Purchase, Counted);

void TakenBack(const GiftBagMemberRefundReqDto&, const Nothing&, Grant&) {
    Counts::Instance().counts.clear();  // the server knows which one it was
}
const Trade refund(GiftBagApi::Refund, TakenBack);

}  // namespace

LimitedItem LimitedItem::Today(GiftBagEnum kind, int id) {
    // In ms, as the start has to be.
    constexpr std::int64_t Day = 86'400'000;
    const std::int64_t start = ServerTimeComponent::GetServerDate().time_since_epoch().count();
    return LimitedItem(kind, id, start, start + Day);
}

std::optional<int> PurchaseLimits::GetGiftBagLimitCount(const LimitedItem& item) {
    const auto& limits = Counts::Instance().limits;
    const auto found = limits.find(item.Key());
    return found == limits.end() ? std::nullopt : std::optional(found->second);
}

std::optional<int> PurchaseLimits::GetExchangeNum(const LimitedItem& item) {
    const auto& counts = Counts::Instance().counts;
    const auto found = counts.find(item.Key());
    if (found == counts.end()) return std::nullopt;
    return found->second.since == item.startTime ? found->second.bought : 0;  // a new day, a new run
}

int PurchaseLimits::Left(const LimitedItem& item) {
    const auto limit = GetGiftBagLimitCount(item);
    // With a limit of 5 and 7 bought, 0 are left. A count that isn't known is taken as 0.
    return limit ? std::max(*limit - GetExchangeNum(item).value_or(0), 0) : INT32_MAX;
}

engine::Task<bool> PurchaseLimits::GetPurchaseCountList(std::vector<LimitedItem> items) {
    // Items without a limit are dropped, and if none remain no request goes out.
    std::erase_if(items, [](const LimitedItem& item) { return !GetGiftBagLimitCount(item); });
    if (items.empty()) co_return true;
    // The limits are asked for again once the server's date differs from the one stored with them.
    const bool isOld = Known.Get().updateDate != ServerTimeComponent::GetServerDateStr();
    const GiftBagMemberSearchReqDto ask{isOld, items};
    const auto answer = co_await GiftBagApi::GetPurchaseCountList(ask);
    if (!answer) co_return false;
    if (answer->query) ApplyRemoteLimitList(answer->configDtoList);
    for (const GiftBagMemberDto& counted : answer->giftBagMemberDtoList) {
        // The span comes from the item that was asked for, the first one of that kind and id.
        const auto asked = std::ranges::find_if(items, [&](const LimitedItem& item) {
            return item.giftBagEnum == counted.giftBagEnum && item.bagId == counted.bagId;
        });
        if (counted.paramFlag && asked != items.end())
            Counts::Instance().counts[asked->Key()] = {asked->startTime, counted.count};
    }
    co_return true;
}

engine::Task<PurchaseLimits::Answer> PurchaseLimits::CheckPurchase(LimitedItem item, int count) {
    if (!GetGiftBagLimitCount(item)) co_return Allowed;
    const GiftBagMemberPurchaseReqDto ask{item, std::nullopt, count};
    const auto answer = co_await GiftBagApi::CheckPurchase(ask);
    if (!answer) co_return NoAnswer;
    // The larger number stays, as purchases may still be on their way. With a limit of 5, 2 from
    // the server and 3 here, Left is 2 and a count of 3 gives Reached.
    Counts::Instance().counts[item.Key()] = {item.startTime, std::max(answer->count, GetExchangeNum(item).value_or(0))};
    co_return answer->purchaseFlag&& count <= Left(item) ? Allowed : Reached;
}

void PurchaseLimits::Purchase(const LimitedItem& item, int count, std::optional<std::string> transactionId) {
    if (!GetGiftBagLimitCount(item)) return;
    purchase.AskLater({item, std::move(transactionId), count});
    DBComponent::AfterCommit([item, count] {
        // Read before the next line adds an entry. For another span it is 0, so counting starts
        // anew.
        const int before = GetExchangeNum(item).value_or(0);
        Counts::Count& known = Counts::Instance().counts[item.Key()];
        // A purchase for an earlier span leaves a newer count alone.
        if (known.since <= item.startTime) known = {item.startTime, before + count};
    });
}

void PurchaseLimits::Refund(const std::string& transactionId) {
    // The counts change in TakenBack, once the server has answered.
    refund.AskLater({transactionId});
}

void PurchaseLimits::ApplyRemoteLimitList(std::vector<GiftBagConfigDto> limits) {
    Counts::Instance().Take(limits);
    StoreToShow([&] {
        if (limits.empty())
            Known.Remove();
        else
            Known.Set({ServerTimeComponent::GetServerDateStr(), limits});
    });
}

}  // namespace kelvrax
