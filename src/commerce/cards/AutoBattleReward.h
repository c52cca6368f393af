// What auto-battles and travels have won, until the player claims all of it at once.
#pragma once

#include <functional>

namespace kelvrax {

struct AutoBattleRewardData {
    std::function<void()> ClaimEvent;  // it was claimed
};

}  // namespace kelvrax
