// Tokens for the wheel of the golf game: one for each 800 points of a run.
#pragma once

#include "data/player/ladders/Ladder.h"

namespace kelvrax::GolfTokens {

constexpr int PointsOfToken = 800;

std::int64_t Points();  // that have become none yet
Ladder Steps();         // to tokens; the points may suffice for several
void ForgetLastRun();   // what was counted in it

}  // namespace kelvrax::GolfTokens
