// What the packs of single slimes ask and record about their slime.
#pragma once

#include <string_view>
#include <vector>

#include "data/player/rewards/RewardsDto.h"

namespace kelvrax {

class SlimePacks {
public:
    // While a pack is offered for the first time it holds more than its slime; later only that. The order keeps which,
    // as what its buyer chose.
    static constexpr std::string_view JustTheSlime = "slime";
    static std::vector<RewardsDto> FilterSlimeReward(std::vector<RewardsDto> rewards, std::string_view chosen);
    static bool HasOrBought(int slimeId);  // also of a pack that is paid, but not yet delivered
    // It came with a pack: it is the player's, and quests hear of it.
    static void Obtain(int slimeId);
    static void Return(int slimeId);                      // the pack was refunded
    static void CheckAndInsertUnlockRecord(int slimeId);  // it was bought once more; its module opens with it
    static void FireRefreshHomeModelIconEvent();          // the pack's icon has to go
};

}  // namespace kelvrax
