// What the packs of single slimes ask and record about their slime.
#pragma once

#include <vector>

#include "data/player/rewards/RewardsDto.h"

namespace kelvrax {

class SlimePacks {
public:
    // While a pack is offered for the first time it holds more than its slime; later only that.
    static std::vector<RewardsDto> FilterSlimeReward(int slimeId, std::vector<RewardsDto> rewards);
    static bool HasOrBought(int slimeId);  // also of a pack that is paid, but not yet delivered
    // It came with a pack: it is the player's, and quests hear of it.
    static void Obtain(int slimeId);
    static void Return(int slimeId);  // the pack was refunded
    static void CheckAndInsertUnlockRecord(int slimeId);     // it was bought once more; its module opens with it
    static void FireRefreshHomeModelIconEvent(int slimeId);  // the pack's icon has to go
};

}  // namespace kelvrax
