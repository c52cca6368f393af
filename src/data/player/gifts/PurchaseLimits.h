// How often things may be bought where the game server counts, so that it holds on every device of a player: bags of
// gift activities, goods of exchange shops, tickets. What has no limit there costs no request.
//   const LimitedItem ticket = LimitedItem::Today(GiftBagEnum::OtherExchange, 1);
//   co_await PurchaseLimits::GetPurchaseCountList({ticket});           before the shop shows it
//   if (co_await PurchaseLimits::CheckPurchase(ticket) != PurchaseLimits::Allowed) co_return;
//   grant.With([&] { PurchaseLimits::Purchase(ticket); });             counted with what it brings, also after a
//   restart
#pragma once

#include "data/player/gifts/GiftBagApi.h"
#include "engine/motion/Task.h"

namespace kelvrax {

class PurchaseLimits {
public:
    enum Answer { Allowed, Reached, NoAnswer };

    static std::optional<int> GetGiftBagLimitCount(const LimitedItem& item);  // none: as often as anyone likes
    static std::optional<int> GetExchangeNum(const LimitedItem& item);        // so far; none: nobody has asked yet
    static int Left(const LimitedItem& item);                                 // without a limit: very many

    static engine::Task<bool> GetPurchaseCountList(std::vector<LimitedItem> items);  // false: there was no answer
    static engine::Task<Answer> CheckPurchase(LimitedItem item, int count = 1);

    // Part of the transaction that gives it. With real money, the order's id.
    static void Purchase(const LimitedItem& item, int count = 1, std::optional<std::string> transactionId = {});
    static void Refund(const std::string& transactionId);

    static void ApplyRemoteLimitList(std::vector<GiftBagConfigDto> limits);  // in place of all known ones
};

}  // namespace kelvrax
