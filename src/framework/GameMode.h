// The kinds of battle. Tables and records name them by these names.
#pragma once

#include "engine/record/Record.h"

namespace kelvrax {

NAMED_ENUM(GameMode, Normal, Hard, Hell, Champion, Dungeons, GuildRaid, BossChallenge, MiningTransport, Pvp, GuildWar)

inline GameMode CurrentGameMode =
    GameMode::Normal;  // of the running battle, or the last one; the level control sets it

}  // namespace kelvrax
