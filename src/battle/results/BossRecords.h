// What a battle of the boss challenge leaves in the player's file, besides what its bars pay.
#pragma once

#include <cstdint>

namespace kelvrax::BossRecords {

// For the statistics, which tell of it when the game is closed in between. Only more damage than before counts.
void Remember(std::int64_t damage, int bars, int secondsLeft);
void CountGiantAttack();

}  // namespace kelvrax::BossRecords
