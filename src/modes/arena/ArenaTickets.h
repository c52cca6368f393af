// Battles in the arena cost one each: a free one of the day, else a ticket. Tickets are sold for gems, each of a day
// dearer than the one before.
#pragma once

#include "data/player/gifts/PurchaseLimits.h"
#include "engine/motion/Task.h"

namespace kelvrax {

class ArenaTickets {
public:
    static constexpr int DailyMaxPurchaseCount = 15;  // where the server says nothing else

    static std::int64_t GetAvailableTicketCount();  // with the free battles, and one that was paid for
    static std::string Text();                      // the same before what a battle costs, "3/1"
    static int GetPurchasedCount();                 // today, as far as the game knows
    static int GetRemainingPurchaseCount();
    static std::int64_t GetTotalPriceForTickets(int count, int hasPurchaseCount);

    static engine::Task<> TryOpenPurchaseTicketForm();  // tells the player when there are no more today

    // Takes the gems and gives the tickets, or tells the player why not. What was given; none: nothing has changed.
    static engine::Task<std::vector<RewardsDto>> Buy(int count);

    static int FreeRefreshes();  // of the rivals who are offered, today
    static void TakeFreeRefresh();
};

}  // namespace kelvrax
