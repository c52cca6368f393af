// What the statistics hear of the league: a season that begins for the player, its battles, its end and its reward. One
// record tells which season that is, so each of these is told once.
#pragma once

#include "data/player/rewards/RewardsDto.h"
#include "net/ChampionConfig.h"

namespace kelvrax {
class ChampionLevelControl;
class LevelControl;
struct MaterialFlowEventArgs;
}  // namespace kelvrax

namespace kelvrax::LeagueReports {

void Begin(RankEnum level);  // the player hears of a season; the one before is closed
void league_action_base_start_lg(const std::string& action, RankEnum level);  // "lg_up", "lg_down"
void league_action_start_battle(ChampionStartModeEnum mode, std::int64_t arrayId, const std::string& level,
                                int maxWave);
void league_action_end_battle(RankEnum level, int maxWave);
void league_action_claim_reward(const std::vector<RewardsDto>& rewards);

bool IsLeagueFlow(const MaterialFlowEventArgs& flow);  // told here, in the league's own words

// A battle tells how it went when it is over: its last wave, all of it, and its result.
void BeginBattle(const ChampionLevelControl& battle);
void BeginWave(RankEnum level, int wave);
void stage_level_finish(LevelControl& battle);
void LeaveBattle();

// How often the player has fought on a level, and how often a wave of it has begun in this season
int AddGameCount(RankEnum level);
int AddWaveGameCount(RankEnum level, int wave);
void DeleteLeagueWorldWaveDto();

}  // namespace kelvrax::LeagueReports
