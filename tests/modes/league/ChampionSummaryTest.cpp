// What the server keeps beside the best wave of a season.
#include "modes/league/ChampionSummary.h"

#include <doctest/doctest.h>

#include <numeric>

#include "../../battle/modes/LeagueGroup.h"
#include "../../battle/modes/ModeBattle.h"
#include "data/player/equipment/Equips.h"
#include "data/tables/heroes/DataTowerElementsTalents.h"
#include "modes/league/ChampionLevelControl.h"

using namespace kelvrax;

// The first entry isn't a talent of the tree: its num tells the highest layer, here 90. Each entry
// after it is a talent with the number of times that the tree has it.
TEST_CASE("An element's talents are told once each, with how often its tree has them, after its highest layer") {
    LoadGameTables();
    constexpr int Fire = 4004;
    const auto talents = ChampionSummaryHandler::GetMergedTownTalents(Fire);
    REQUIRE(talents.size() > 3);
    CHECK(talents.front().tid == -98);
    CHECK(talents.front().num == 90);
    // The first entry is left out, as its layer would spoil the sum. A talent found three times
    // counts 3 here, so the sum must equal the length of the unmerged list: nothing is lost and
    // nothing told twice.
    const int told = std::accumulate(talents.begin() + 1, talents.end(), 0,
                                     [](int sum, const TownTalentInfo& talent) { return sum + talent.num; });
    CHECK(told == static_cast<int>(GetData<DataTowerElementsTalents>().GetTowerElementsTalentsList(Fire).size()));
    // Without talents the list is wholly empty, so the entry for the layer is missing too.
    CHECK(ChampionSummaryHandler::GetMergedTownTalents(1).empty());
}

TEST_CASE("A summary tells of the team, and of gear only when some is worn") {
    // The summary is taken from a level, so a battle with a team of two has to be set up first.
    ModeBattle<ChampionLevelControl> run({.NextSceneId = 702,
                                          .FightTowerIdList = {101, 104},
                                          .ChampionGameConfig = std::make_shared<ChampionGameConfigDto>(LeagueGroup()),
                                          .StartMode = static_cast<int>(ChampionStartModeEnum::Test)});
    // This one is made before any gear is put on. Equips and runes are then absent, not merely
    // empty lists.
    const ChampionSummaryDto bare = ChampionSummaryHandler::GetChampionSummary(12, *run.level);
    CHECK(bare.wave == 12);
    CHECK(bare.towerList == std::vector{101, 104});
    CHECK(bare.talents.attack > 0);
    CHECK_FALSE(bare.equips);
    CHECK_FALSE(bare.runes);

    // The gear is put on while the same level goes on, so the second summary shows that it is read
    // when the summary is made. The runes come along with the gear although none were set.
    MemberEquipDataManager::SetMemberWearEquips({{.Key = "11", .EquipId = 1, .EquipmentQualityId = 1151106}});
    const ChampionSummaryDto geared = ChampionSummaryHandler::GetChampionSummary(12, *run.level);
    REQUIRE(geared.equips);
    CHECK(geared.equips->front().EquipmentQualityId == 1151106);
    CHECK(geared.runes);
}
