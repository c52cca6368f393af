// The kinds of battle.
#pragma once

namespace kelvrax {

enum class GameMode { Normal, Hard, Hell, Champion, Dungeons, GuildRaid, BossChallenge, MiningTransport, Pvp, GuildWar };

}  // namespace kelvrax
