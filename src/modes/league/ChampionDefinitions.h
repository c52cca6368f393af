// What players see of a league's level: its name and its badge.
#pragma once

#include "net/ChampionConfig.h"
#include "ui/Widgets.h"

namespace kelvrax::ChampionDefinitions {

constexpr RankEnum MinRank = RankEnum::Bronze, MaxRank = RankEnum::Glory;

RankEnum Above(RankEnum level);
RankEnum Below(RankEnum level);

std::string GetLevelLeagueNameByRank(RankEnum level);      // "Copper League", a term behind "Home/"
std::string GetUpLevelLeagueNameByRank(RankEnum level);    // of the level above
std::string GetDownLevelLeagueNameByRank(RankEnum level);  // and below

std::string_view GetRankIcon(RankEnum level);      // the item that shows the badge
void ShowRankIcon(Node& place, RankEnum level);    // on a row that holds such an item
void ShowLevelName(Label& label, RankEnum level);  // as a text

}  // namespace kelvrax::ChampionDefinitions
