// What can be done for a slime right now, for red dots; and whether the stars open an offer.
#pragma once

#include <string_view>

namespace kelvrax {

class SlimeStarUpEntryController {
public:
    static bool IsSlimeCanStarUp(int slimeId);
    static bool CanActiveStarUpEntry(int slimeId);  // a socket is open and has no core
    static bool CanLevelUpOrBreak(int slimeId);
    static bool CanBuySkin(int slimeId);
    static bool CanShowSlimeRedPoint(int slimeId) {
        return CanSlimeLevelUpOrStarUp(slimeId) || CanActiveStarUpEntry(slimeId) || CanBuySkin(slimeId);
    }
    static bool CanSlimeLevelUpOrStarUp(int slimeId) { return CanLevelUpOrBreak(slimeId) || IsSlimeCanStarUp(slimeId); }

    static bool IsAnySlimeHasStar();
    // "SS&2#RestrictedModule&SlimeBonus": owns two slimes of that rarity, and the module is released. What it doesn't
    // know counts as met.
    static bool DoCondition(std::string_view condition);
};

}  // namespace kelvrax
