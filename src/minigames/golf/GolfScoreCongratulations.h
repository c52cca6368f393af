// What a shot has brought, line by line. Behind a hole a chest follows: its potions are the player's already.
#pragma once

#include "minigames/golf/GolfShots.h"
#include "ui/Form.h"

namespace kelvrax {

struct GolfScore {
    GolfShot shot;
    bool isNewRecord = false;
    std::vector<RewardsDto> potions;
    std::function<void()> seen;  // the player goes on
};

}  // namespace kelvrax
