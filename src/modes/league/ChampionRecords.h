// What a run of the league books in the player's file: its start, each wave, its end; and what a season lets count.
#pragma once

#include "data/player/talents/FortressSource.h"
#include "net/ChampionConfig.h"

namespace kelvrax {

class LevelControl;

namespace ChampionRecords {

bool HelpsTenacity();              // enemies against critical hits
bool Counts(FortressLayer layer);  // the fountain's blessings may rest
bool IsOver();                     // the server takes no more waves of this season

void Begin(ChampionStartModeEnum mode, int wavesBefore);
std::map<int, int> TakeTalents();  // of the run that was interrupted: levels by talent; they are given once
void Reach(const LevelControl& level, ChampionStartModeEnum mode, int waveIndex, int bestWave);
void End();

}  // namespace ChampionRecords
}  // namespace kelvrax
