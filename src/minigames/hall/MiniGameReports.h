// What the statistics hear of the mini-games: which windows are opened, by the words of the first one, and how each run
// of a game has ended for the player.
#pragma once

#include <string>

#include "minigames/hall/MiniGame.h"

namespace kelvrax {

void ReportWindow(const MiniGame& game, std::string window);  // "monopoly": the game itself

// The server has told of this run, or that there is none: an earlier one is over.
void UpdateSeasonData(const MiniGame& game, const MiniGameInfoDto* now);

}  // namespace kelvrax
