// What the statistics hear of the mini-games: which windows are opened, by the words of the first one.
#pragma once

#include <string>

#include "minigames/hall/MiniGame.h"

namespace kelvrax {

void ReportWindow(const MiniGame& game, std::string window);  // "monopoly": the game itself

}  // namespace kelvrax
