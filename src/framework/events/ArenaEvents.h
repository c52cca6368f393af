// What the arena tells.
#pragma once

#include "framework/GameMode.h"

namespace kelvrax {

struct UpdateBattleResultResp;

struct ArenaBattleEventArgs {  // the server has counted one
    const UpdateBattleResultResp* result;
};

struct RefreshWeatherEventArgs {
    GameMode gameMode = GameMode::Pvp;  // the guild war has a weather of its own
};

}  // namespace kelvrax
