/*
 * Counts, prices and sells the battles that a player may begin in the arena, and keeps the free
 * refresh of rivals for the day. The available number is summed from its sources whenever it is
 * asked for, so no total has to be kept in step. Buying has a fixed order: PurchaseLimits is asked
 * first, then the gems are paid, and only a payment that went through becomes a grant of tickets.
 */
#include "modes/arena/ArenaTickets.h"

#include "data/EnumMaterial.h"
#include "data/player/Value.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/Grant.h"
#include "framework/ServerTimeComponent.h"
#include "home/profile/HomeProfile.h"
#include "modes/arena/ArenaSeason.h"
#include "modes/arena/PvpController.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/dialogs/TellMissing.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {
namespace {

struct ChallengeRefreshInfoDto {
    std::string LastResetDate;  // of the server, 2026-05-04
    std::int32_t RemainingFreeCount = 0;
    FIELDS(LastResetDate, RemainingFreeCount)
};
const Value<ChallengeRefreshInfoDto> Refreshes{"pvp.game.challenge.free.refresh"};

// A stored date other than today's makes the stored count void: yesterday's 0 reads as 1 again.
// Nothing is written here; the new date is stored when a refresh is taken.
ChallengeRefreshInfoDto RefreshesToday() {
    const std::string today = ServerTimeComponent::GetServerDateStr();
    const ChallengeRefreshInfoDto kept = Refreshes.Get();
    return kept.LastResetDate == today ? kept : ChallengeRefreshInfoDto{today, 1};
}

// The variable exists for its initialiser, which hands the counting function to BagCounts while
// the program loads.
const bool counted =
    BagCounts::Add("arena tickets", {EnumMaterial::ArenaTicket, ArenaTickets::GetAvailableTicketCount});

LimitedItem Ticket() {
    return LimitedItem::Today(GiftBagEnum::OtherExchange, 1);
}

}  // namespace

// A paid battle that has not been fought counts as one: 2 tickets, 1 free battle and a paid one
// make 4.
std::int64_t ArenaTickets::GetAvailableTicketCount() {
    return MaterialDataManager::GetMaterialCount(EnumMaterial::ArenaTicket) +
           ArenaSeason::Instance().RemainingFreeBattleCount() + PvpController::HasPaidBattle();
}

std::string ArenaTickets::Text() {
    const std::int64_t count = GetAvailableTicketCount();
    return count < 1 ? "<color=#FF8859>0</color>/1" : fmt::format("{}/1", count);
}

int ArenaTickets::GetPurchasedCount() {
    return PurchaseLimits::GetExchangeNum(Ticket()).value_or(0);
}

int ArenaTickets::GetRemainingPurchaseCount() {
    const int limit = PurchaseLimits::GetGiftBagLimitCount(Ticket()).value_or(DailyMaxPurchaseCount);
    // If the limit is 10 and 12 are already bought, this gives 0 and not -2.
    return std::max(0, limit - GetPurchasedCount());
}

// The price of a ticket follows from how many were bought before it. With 2 bought, 3 more cost 30
// + 40 + 50 = 120; a count of 0 costs nothing.
std::int64_t ArenaTickets::GetTotalPriceForTickets(int count, int hasPurchaseCount) {
    constexpr std::int64_t First = 10, More = 10;
    std::int64_t price = 0;
    for (int i = 0; i < count; ++i) price += First + (hasPurchaseCount + i) * More;
    return price;
}

Task<> ArenaTickets::TryOpenPurchaseTicketForm() {
    bool known = false;
    {
        const NetWait wait(0.5f);
        const std::vector<LimitedItem> tickets{Ticket()};
        known = co_await PurchaseLimits::GetPurchaseCountList(tickets);
    }
    if (!known)
        ShowNoAnswer();
    else if (GetRemainingPurchaseCount() < 1)
        ShowTip("Come back tomorrow");
    else
        OpenUIForm(EnumUIForm::PVPBuyTicket);
}

Task<std::vector<RewardsDto>> ArenaTickets::Buy(int count) {
    const NetWait wait(0.5f);
    const auto allowed = co_await PurchaseLimits::CheckPurchase(Ticket(), count);
    if (allowed != PurchaseLimits::Allowed) {
        allowed == PurchaseLimits::Reached ? ShowTip("Cannot purchase this product any more.") : ShowNoAnswer();
        co_return std::vector<RewardsDto>();
    }
    const AppMetricaDataDto from{"exchange", "pvp_home_window", "pvp_arena_battle", "pvp_arena_ticket", "material"};
    auto paid = co_await Wallet::Pay(EnumMaterial::gem, GetTotalPriceForTickets(count, GetPurchasedCount()), from);
    if (!paid) {
        TellUnpaid(paid);
        co_return std::vector<RewardsDto>();
    }
    // The grant takes over the payment. Tickets and the purchase that counts toward the limit are
    // both tied to it, so an unpaid attempt, which returned above, uses up none of the day's
    // limit.
    Grant grant(std::move(paid));
    grant.Add(EnumMaterial::ArenaTicket, count);
    grant.With([count] { PurchaseLimits::Purchase(Ticket(), count); });
    co_return grant.Commit();
}

int ArenaTickets::FreeRefreshes() {
    return RefreshesToday().RemainingFreeCount;
}

void ArenaTickets::TakeFreeRefresh() {
    ChallengeRefreshInfoDto today = RefreshesToday();
    // The comparison sees the count before it is lowered: 1 passes and 0 is stored, while 0 fails
    // and the store stays as it was.
    if (today.RemainingFreeCount-- > 0) Refreshes.Set(today);
}

}  // namespace kelvrax
