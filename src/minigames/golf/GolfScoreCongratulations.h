// What a shot has brought, line by line. Behind a hole there is a chest to open.
#pragma once

#include "minigames/golf/GolfShots.h"
#include "ui/Form.h"

namespace kelvrax {

struct GolfScore {
    GolfShot shot;
    bool isNewRecord = false;
    std::function<void()> seen;  // the player goes on
};

}  // namespace kelvrax
