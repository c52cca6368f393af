/*
 * Checks slimes' levels, skills and stars, first with a few made-up rows in a DataTower of the
 * case's own, then with the game's tables. LoadTowers makes the rows, whose gaps, repeats and odd
 * order are what the checks look at. The server type decides whether the columns for later areas
 * count and whether skills grow with levels or with stars. It is kept in the module, so cases that
 * use the shared DataTower set it back to 1, as LoadGameTables won't load it anew.
 */
#include <doctest/doctest.h>

#include "GameTables.h"
#include "data/tables/DataTableMaking.h"
#include "data/tables/heroes/DataTower.h"
#include "data/tables/heroes/SlimeLevelControl.h"
#include "engine/base/Log.h"

using namespace kelvrax;

namespace {

std::vector<int> Ids(const DataTower::Skills& skills) {
    std::vector<int> ids;
    for (const SettingSkillData* skill : skills) ids.push_back(skill->Id);
    return ids;
}

// Skill 999 in the list has no row, and skill 103 has a row but isn't in the list. The growth rows
// stand with level 2 before level 1, level 1 has two skill rows, and 101 and 102 share the value
// id 77. LoadWith leaves the tables not named here empty.
void LoadTowers(DataTower& data) {
    const DRTower arp{.Id = 5,
                      .UseStatus = 1,
                      .RarityLevel = "SS",
                      .GrowthLevelId = 1,
                      .SkillIds = "101#102#999",
                      .BossSkillIds = "101",
                      .RaidSkillIds = "102",
                      .ElementMaterialId = 4006};
    DRTower hidden = arp;
    // The copy differs only in its id and in not being in use, so any difference in the answers
    // for 5 and 6 comes from UseStatus.
    hidden.Id = 6;
    hidden.UseStatus = 0;
    LoadWith(data,
             {{"Tower", TableFile<DRTower>({arp, hidden})},
              {"TowerLevelGrowth",
               TableFile<DRTowerLevelGrowth>({{.Id = 1, .GrowthLevelId = 1, .TowerLevel = 2, .ATK = 20},
                                              {.Id = 2, .GrowthLevelId = 1, .TowerLevel = 1, .ATK = 10}})},
              {"TowerLevelBreak", TableFile<DRTowerLevelBreak>({{.Id = 2, .EvolutionMaterials = "1002#5000&4009#30"}})},
              {"TowerLevelSkill",
               TableFile<DRTowerLevelSkill>({{.Id = 1,
                                              .TowerId = 5,
                                              .TowerLevel = 2,
                                              .AdditionalType = 1,
                                              .AdditionalId = "7##8",
                                              .AdditionalType4NewServer = 2,
                                              .AdditionalId4NewServer = "9"},
                                             {.Id = 2, .TowerId = 5, .TowerLevel = 1},
                                             {.Id = 3, .TowerId = 5, .TowerLevel = 1, .AdditionalType = 1}})},
              {"SettingSkill",
               TableFile<DRSettingSkill>({{.Id = 101,
                                           .SkillType = "Active",
                                           .SkillId = 1,
                                           .SkillValueId = "Skill#77",
                                           .SkillUnlockLevel = 30,
                                           .SkillUnlockStarLevel = 2,
                                           .SkillFrom = "Slime"},
                                          {.Id = 102,
                                           .SkillType = "Passive",
                                           .SkillId = 2,
                                           .SkillValueId = "Skill#77",
                                           .SkillFrom = "ElementalReaction"},
                                          {.Id = 103, .SkillType = "Active", .SkillId = 3, .SkillFrom = "Artifact"}})},
              {"SettingSkillDisable", TableFile<DRSettingSkillDisable>({{.Id = 1,
                                                                         .GameMode = "GuildRaid",
                                                                         .Slime = "101,102,",
                                                                         .Artifact = " all ",
                                                                         .ShowIcon = R"([{"Slime":true}])"}})}});
}

}  // namespace

TEST_CASE("a slime's levels follow its growth, with the stones of its element and what its area adds") {
    DataTower data;
    LoadTowers(data);
    const Tower& tower = *data.GetTowerById(5);
    // The levels are sorted by TowerLevel and not by row, so the first has the 10 of the second
    // growth row.
    CHECK(tower.Levels.begin()->second.ATK == 10);
    // The break row names 4009, which gives way to the tower's own element material 4006. The
    // amount 30 and the other material stay.
    CHECK(tower.Levels.at(2).EvolutionMaterials == "1002#5000&4006#30");
    CHECK(tower.GetNextLevelCap(0) == 2);
    CHECK(tower.GetNextLevelCap(2) == 2);  // no further one: the number of levels

    // The empty part in 7##8 is skipped and doesn't become a 0.
    CHECK(data.GetAdditionalByServerType(tower.Levels.at(2)).second == std::vector{7, 8});
    // From here on the columns for new servers count, so the same level gives 9 from its other
    // cell.
    data.InitServerType(2);
    CHECK(data.GetAdditionalByServerType(tower.Levels.at(2)).second == std::vector{9});
    CHECK(tower.Levels.at(1).AdditionalType == 0);  // of two rows for a level the first counts

    // GetTowerById leaves out a tower that isn't in use, while GetTowerData and the search by
    // element material still find it.
    CHECK(data.GetTowerById(6) == nullptr);
    CHECK(data.GetTowerData(6) != nullptr);
    CHECK(data.GetTowerIdsByElementMaterialId(4006) == std::vector{6, 5});
    CHECK(data.GetTowerDatasByRarityLevel("SS", {}, [](int id) { return id == 5; }).size() == 1);
    // Level 3 has no growth row, which throws; there is no null to test for.
    CHECK_THROWS(data.GetTowerLevelData(5, 3));
}

TEST_CASE("a slime has the skills of its row, those that a kind of battle forbids left out") {
    DataTower data;
    LoadTowers(data);
    // Of 101, 102 and 999 only 101 is active. 102 is passive, and 999 is left out for want of a
    // row.
    CHECK(Ids(data.GetSettingSkillData(5)) == std::vector{101});
    CHECK(Ids(data.GetSettingPassiveSkillData(5)) == std::vector{102});
    CHECK(Ids(data.GetElementalReactionSettingSkillData(5)) == std::vector{102});
    // The row has no skills for this kind of battle, and the slime's usual ones don't step in.
    CHECK(data.GetPvpSettingSkillData(5).empty());
    // Both skills have 77 in their value id; the first row wins.
    CHECK(data.GetSettingSkillIdBySkillValueId(77) == 101);
    // 101 is asked for too but comes from a slime, so the filter drops it.
    CHECK(Ids(data.GetArtifactSkillsBySkillIds({101, 103})) == std::vector{103});

    // The mode given as an argument chooses the list of skills, but whether a skill is forbidden
    // goes by the mode being played. The same call therefore gives null here and skill 102 once
    // the mode is Normal again.
    CurrentGameMode = GameMode::GuildRaid;
    CHECK(data.getSettingSkillData(5, 102, GameMode::GuildRaid) == nullptr);
    CurrentGameMode = GameMode::Normal;
    CHECK(data.getSettingSkillData(5, 102, GameMode::GuildRaid)->Id == 102);
    // The list for boss challenges has 101 only, so 102 is missing from it and not forbidden.
    CHECK(data.getSettingSkillData(5, 102, GameMode::BossChallenge) == nullptr);

    // These questions go by the mode in the argument, even while Normal is being played.
    CHECK(data.IsSkillDisabled(102, SkillFromEnum::Slime, GameMode::GuildRaid));
    CHECK_FALSE(data.IsSkillDisabled(103, SkillFromEnum::Slime, GameMode::GuildRaid));
    CHECK(data.IsSkillDisabled(103, SkillFromEnum::Artifact, GameMode::GuildRaid));
    // The cell holds all between blanks, which are trimmed. It covers any artifact's skill, such
    // as 103, without naming it.
    CHECK(data.IsAllSkillsDisabled(SkillFromEnum::Artifact, GameMode::GuildRaid));
    CHECK(data.GetDisabledUiSkills(SkillFromEnum::Slime, GameMode::GuildRaid) ==
          std::vector<std::string>{"101", "102"});
    // ShowIcon names only Slime, so the forbidden artifacts have nothing to show although all of
    // them are disabled.
    CHECK(data.GetDisabledUiSkills(SkillFromEnum::Artifact, GameMode::GuildRaid).empty());
}

TEST_CASE("the log names what an unknown slime was asked for") {
    DataTower data;
    LoadTowers(data);
    std::string logged;
    // The line break parts the messages, so that the comparison below also sees how many there
    // were and in which order.
    const engine::Log::Listening listening(
        [&](engine::LogLevel, std::string_view text) { logged += std::string(text) + "\n"; });
    CHECK(data.GetPvpSettingPassiveSkillData(9).empty());
    CHECK(data.GetFbmSettingSkillData(9).empty());
    CHECK(data.GetGuildWarSettingSkillData(9).empty());
    CHECK(data.GetGuildRaidSettingSkillData(9).empty());
    // Five lookups leave four lines in the log, so one of them finds nothing without a word.
    CHECK(data.GetSettingSkillDataBySkillId(9, 101, GameMode::Pvp) == nullptr);
    CHECK(logged ==
          "Can not find SettingPassiveSkill data id '9'.\nCan not find FbmSettingSkill data id '9'.\n"
          "Can not find GuildWar SettingSkill data id '9'.\nCan not find tower data id '9'.\n");
}

TEST_CASE("each further star makes a skill stronger") {
    LoadGameTables();
    // With this type the levels of a skill follow the stars, which is what the case goes through.
    GetData<DataTower>().InitServerType(2);
    constexpr int MinersLuck = 11101;  // only its slime's level does
    for (const auto& [hero, tower] : GetData<DataTower>().GetAllTowerDatas())
        for (const SkillType type : {SkillType::Active, SkillType::Passive})
            for (const SettingSkillData* skill : GetData<DataTower>().GetSkills(hero, type, GameMode::Normal)) {
                CAPTURE(skill->Id);
                const auto levels = SlimeLevelControl::GetAllSkillLevelConfigs(skill->Id, skill->SkillId);
                CHECK(levels.size() > 1);
                // Looks for two neighbouring levels with the same parameters; reaching the end
                // means that each step changes something. It doesn't look at the direction of the
                // change.
                if (skill->Id != MinersLuck)
                    CHECK(std::ranges::adjacent_find(levels, {}, &SkillLevelConfig::SkillParams) == levels.end());
            }
    GetData<DataTower>().InitServerType(1);
}

TEST_CASE("skills grow with the slime's level, in later areas with its stars") {
    LoadGameTables();
    DataTower& data = GetData<DataTower>();
    const SettingSkillData& skill = *data.getSettingSkillData(10102);  // from level 200 on, or with 3 stars
    // Under type 1 the skill's level is the slime's level 50, and the 9 stars play no part.
    CHECK(SlimeLevelControl::GetSkillLevel(10102, 50, 9) == 50);
    CHECK(skill.IsSkillUnlocked(200, 0, true));
    data.InitServerType(2);
    // The skill was fetched before the change of type, yet its answer follows the new type: level
    // 200 no longer helps, and 2 stars are one too few.
    CHECK_FALSE(skill.IsSkillUnlocked(200, 2, true));
    // The third star gives level 1 and each further one adds a level, so 12 stars give 12-2=10,
    // which is also the highest. Below 3 stars the level is 0.
    const std::pair<int, int> levels[] = {{2, 0}, {3, 1}, {12, 10}, {20, 10}};
    for (const auto& [star, level] : levels) CHECK(SlimeLevelControl::GetSkillLevel(10102, 50, star) == level);
    // There are 8 configs while GetSkillLevel goes up to 10, so a level isn't an index into this
    // list.
    CHECK(SlimeLevelControl::GetAllSkillLevelConfigs(10102, 4001).size() == 8);
    data.InitServerType(1);
}
