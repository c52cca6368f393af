// What players are told of the adventure privilege cards, and the tickets that the smallest brings each day.
#pragma once

#include "data/player/boosts/AdventurePrivilege.h"
#include "engine/motion/Task.h"

namespace kelvrax {

class AdventurePrivilegeController {
public:
    enum Status { Buyable, Owned, Blocked };

    static Status GetCardStatus(const std::string& productId);
    static bool ShouldShowAdventureCardEntryAsOwned();  // there is nothing better to buy
    static bool IsSuperPermanentActive();
    static std::optional<DateTime> GetEndTimeByProductId(const std::string& productId);
    static std::optional<DateTime> GetMaxEndTime();  // none: without a card, or for good

    static int GetGems(const std::string& productId);  // that it brings at once

    // In the player's language
    static std::string GetGameSpeedByProductId(const std::string& productId);  // "3x"
    static std::string GetClaimAdTicketsTextByProductId(const std::string& productId);
    static std::string GetAdCardTitleByProductId(const std::string& productId);
    static std::string GetSuperAdCardTitle();

    static engine::Task<> CheckAutoClaimTodayTicket();  // once a day
};

}  // namespace kelvrax
