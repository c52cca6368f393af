/*
 * Turns a league level into its name, its badge and its neighbours. Each lookup clamps the level
 * to the known range first, so a number outside it shows the nearest league instead of failing.
 */
#include "modes/league/ChampionDefinitions.h"

#include <algorithm>
namespace kelvrax::ChampionDefinitions {
namespace {

RankEnum Within(int level) {
    return static_cast<RankEnum>(std::clamp(level, static_cast<int>(MinRank), static_cast<int>(MaxRank)));
}

}  // namespace

// There is nothing above the top, so Above(Glory) is Glory again, just as Below(Bronze) is Bronze.
RankEnum Above(RankEnum level) {
    return Within(static_cast<int>(level) + 1);
}
RankEnum Below(RankEnum level) {
    return Within(static_cast<int>(level) - 1);
}

std::string GetLevelLeagueNameByRank(RankEnum level) {
    const RankEnum known = Within(static_cast<int>(level));
    return (known == RankEnum::Bronze ? "Copper" : std::string(rec::NameOf(known))) + " League";
}
std::string GetUpLevelLeagueNameByRank(RankEnum level) {
    return GetLevelLeagueNameByRank(Above(level));
}
std::string GetDownLevelLeagueNameByRank(RankEnum level) {
    return GetLevelLeagueNameByRank(Below(level));
}

std::string_view GetRankIcon(RankEnum level) {
    // In the order of the ranks: the index is the rank less one, so Bronze has to be 1, and a new
    // rank needs its item here.
    constexpr std::string_view Items[] = {"IconCopperLeague",   "IconSilverLeague",   "IconGoldLeague",
                                          "IconPlatinumLeague", "IconChampionLeague", "IconLegendaryLeague",
                                          "IconGloryLeague"};
    return Items[static_cast<int>(Within(static_cast<int>(level))) - 1];
}

void ShowRankIcon(Node& place, RankEnum level) {
    place.GetOrAdd<List<RankEnum>>().Show(GetRankIcon(level), std::vector{level});
}

void ShowLevelName(Label& label, RankEnum level) {
    label.SetTerm("Home/" + GetLevelLeagueNameByRank(level));
}

}  // namespace kelvrax::ChampionDefinitions
