// What the statistics hear of the arena: whom it offers, how a challenge begins, and what each side did in it.
#pragma once

#include <vector>

#include "net/ArenaApi.h"

namespace kelvrax {
class Duel;
enum class DuelResult;
}  // namespace kelvrax

namespace kelvrax::ArenaReports {

// Stay on this device, for all that is reported.
void SetArenaRatingGlobal(std::int64_t rating);
void SetArenaLeagueGlobal(int rankLevel);

void arena_matchmaking(const std::vector<MatchablePlayerInfo>& offered);
void arena_battle_start(const PvpGameConfig& battle, const MatchablePlayerInfo& rival);
void arena_battle_finish(DuelResult result, const Duel& duel, const UpdateBattleResultResp& answer);

}  // namespace kelvrax::ArenaReports
