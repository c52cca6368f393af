// The kinds of battle.
#pragma once

namespace kelvrax {

enum class GameMode { Normal, Hard, Hell, Champion, Dungeons, GuildRaid, BossChallenge, MiningTransport, Pvp, GuildWar };

inline GameMode CurrentGameMode = GameMode::Normal;  // of the running battle, or the last one; the level control sets it

}  // namespace kelvrax
