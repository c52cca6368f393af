// What the points of a game bring. After the last step of the table the server's come, again and again.
#pragma once

#include "data/player/ladders/Ladder.h"
#include "minigames/hall/MiniGame.h"

namespace kelvrax {

Ladder PointsRewards(const MiniGame& game);

}  // namespace kelvrax
