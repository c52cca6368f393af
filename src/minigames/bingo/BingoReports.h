// What the statistics hear of bingo.
#pragma once

#include "data/player/rewards/RewardsDto.h"

namespace kelvrax::BingoReports {

void CountBoard();                                                               // the player has begun one
void ForgetBoards();                                                             // the run is over
void bingo_action(std::int64_t points, const std::vector<RewardsDto>& rewards);  // that a blow has brought

}  // namespace kelvrax::BingoReports
