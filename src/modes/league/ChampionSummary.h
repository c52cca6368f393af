// With whom and with what a run of the league has reached its best wave: the server keeps it beside the wave.
#pragma once

#include "net/ChampionApi.h"

namespace kelvrax {

class LevelControl;

namespace ChampionSummaryHandler {

ChampionSummaryDto GetChampionSummary(int wave, const LevelControl& level);
std::vector<TownTalentInfo> GetMergedTownTalents(int elementMaterial);  // how often its tree has each talent

}  // namespace ChampionSummaryHandler
}  // namespace kelvrax
