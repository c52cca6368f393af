// The auto-battle cards are subscriptions, which can end or go on without the game: the server knows.
#pragma once

#include "engine/motion/Task.h"

namespace kelvrax {

class AutoBattleCardController {
public:
    // Brings the player's cards up to date before a home shows them. Ends in any case, with or without an answer.
    static engine::Task<> RequestSubscribePurchases();

    static bool ShouldAutoBattle();       // battles go on by themselves now
    static bool IsAutoBattleCardValid();  // one runs, so that they bring more
};

}  // namespace kelvrax
