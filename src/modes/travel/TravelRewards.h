// What a travel has brought, until the player claims it.
#pragma once

#include "data/player/store/AutoBattleCards.h"

namespace kelvrax {

struct BattleRewardItem;

// Of one run through the world, for so many tickets. Belongs into the transaction that uses them.
AutoBattleToClaimDto SaveRealRewards(BattleRewardItem won, int worldId, int ticketCount);

}  // namespace kelvrax
