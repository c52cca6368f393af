// What the player asks of the arena's server. Who is refused is told why; what came of it stands in ArenaSeason.
#pragma once

#include <optional>
#include <vector>

#include "engine/motion/Task.h"
#include "net/ArenaApi.h"

namespace kelvrax::PvpController {

// Who can be challenged: the same ones as the last time, or others. None: there was no answer.
using Players = std::vector<MatchablePlayerInfo>;
engine::Task<std::optional<Players>> ReqMatchablePlayers();
engine::Task<std::optional<Players>> ReqRefreshMatchablePlayers();
// These slimes against somebody's defence: the battle begins. One that was paid for but never began comes first.
engine::Task<> Challenge(std::vector<int> slimes, std::int64_t member);
bool HasPaidBattle();  // there is such a one
void UsePaidBattle();  // its scene is there

engine::Task<> ReqWeather();  // today's; then comes RefreshWeatherEventArgs
engine::Task<std::optional<std::vector<MonsterCategoryAttributeDto>>> GetCurrentDayMonster();
engine::Task<std::optional<std::vector<PvpRewardDto>>> GetPvpRankRewards(bool ofWorld);  // else of the group
engine::Task<> ReqClaimRankReward();  // for all arenas that the player has reached

}  // namespace kelvrax::PvpController
