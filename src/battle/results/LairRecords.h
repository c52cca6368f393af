// What a battle in a dungeon leaves in the player's file.
#pragma once

#include <vector>

#include "data/player/rewards/RewardsDto.h"

namespace kelvrax::LairRecords {

void Begin(int dungeonsId, int difficulty);
void HallReached(int hall);  // from 0
void HallWon();

std::vector<RewardsDto> Win(int dungeonsId, int difficulty);  // what was won, the attempt, and how far the player came
void Lose(int dungeonsId, bool left);

}  // namespace kelvrax::LairRecords
