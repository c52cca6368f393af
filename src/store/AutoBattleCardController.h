// Battles that go on by themselves: the switch, the tickets that they cost, and the cards that bring more of both. The
// cards are subscriptions, which can end or go on without the game: the server knows.
#pragma once

#include "data/player/materials/Wallet.h"
#include "framework/text/DateTimeUtility.h"

namespace kelvrax {

class AutoBattleCardController {
public:
    static bool AutoBattle();  // the switch
    static void SetAutoBattle(bool on);
    static bool ShouldAutoBattle();  // it is on, and there are tickets

    static int GetAutoBattleTicketCount();
    static int getpermanentCardCount();  // of these, those that stay
    static int getLimitedCardCount();    // and those that are gone with the day
    static bool HasOnlyPermanentTickets();

    // Takes today's tickets from the server, once however many ask meanwhile. False: it gave no answer.
    static engine::Task<bool> UpdateTodayTicket();
    static bool KnowsToday();  // whether it has given them already
    // For one battle, or a travel as many as its boost; today's were taken before.
    static engine::Task<Payment> UseAutoBattleTicket(int count, std::string source);
    static void Count(int tickets);  // within the use of such a payment: quests hear of it

    static bool IsAutoBattleCardValid();                     // one runs, so that battles bring more
    static int GetCardStatus(const std::string& productId);  // 0 none, 1 runs, 2 runs to its end and isn't renewed
    static std::optional<DateTime> GetEndTime(const std::string& productId = "");  // of the first card to end

    // Brings the player's cards up to date before a home shows them. Ends in any case, with or without an answer.
    static engine::Task<> RequestSubscribePurchases();
    static engine::Task<bool> SetRenewal(std::string productId, bool renews);  // false: the server didn't agree

    static void DisableCards(const std::string& productId = "");  // none: all; those from letters stay
};

}  // namespace kelvrax
