// The welcome pack: a week for each player, from the moment that they know slimes. Later the server opens it anew, with
// something else, for those who have finished or outlived theirs.
#pragma once

#include "data/player/gifts/GiftBagDataManager.h"

namespace kelvrax {

class LimitedFirstGiftPackController {
public:
    static constexpr int ActivityId = 2001, BuyAllBagId = 200104;
    static constexpr int TierBagIds[] = {200101, 200102, 200103};

    static void OnRemoteConfigLoaded();
    static bool HasFinishedCurrentCycle();  // everything was bought, or all of it together
};

}  // namespace kelvrax
