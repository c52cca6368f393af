/*
 * Checks the English sentences made from the skill and star tables. The server type chosen last
 * decides which numbers the tables give, so it is set before texts are asked for. An English
 * object at the top of a case loads the tables and puts language and server type back at its end.
 */
#include <doctest/doctest.h>

#include "data/tables/GameTables.h"
#include "data/tables/heroes/DataTower.h"
#include "engine/text/Texts.h"
#include "heroes/slimes/SkillText.h"
#include "heroes/slimes/StarText.h"

using namespace kelvrax;

namespace {

struct English {
    // Initialised before the constructor's body runs, so it holds the language that was set before
    // the switch.
    std::string before = engine::Texts::Language();
    English() {
        LoadGameTables();
        engine::Texts::SetLanguage("English");
    }
    ~English() {
        GetData<DataTower>().InitServerType(1);
        engine::Texts::SetLanguage(before);
    }
};

const DRSettingSkill& Skill(int id) {
    return *GetData<DataTower>().getSettingSkillData(id);
}

}  // namespace

TEST_CASE("a skill's text says the numbers of its level") {
    const English english;
    const struct {
        int server, skill, level;
        std::string text;
    } cases[] = {
        {2, 10802, 1, "Hits have a [8%] chance to freeze for [1] sec."},
        {2, 10602, 1, "Regeneration +[20%]."},
    };
    for (const auto& [server, skill, level, text] : cases) {
        GetData<DataTower>().InitServerType(server);
        std::string shown = DescribeSkill(Skill(skill), level);
        // Colour tags become brackets to keep the expected texts readable:
        // "<color=#c91c1c>8%</color>" turns into "[8%]".
        for (const auto& [tag, sign] : {std::pair("<color=#c91c1c>", "["), {"</color>", "]"}})
            while (shown.find(tag) != shown.npos) shown.replace(shown.find(tag), std::string_view(tag).size(), sign);
        CHECK(shown == text);
    }
    CHECK(TypeOfSkill(Skill(10801), 1) == "Active Skill [ 35 sec ]");
    // The reduction applies to 35 - 8 = 27 seconds, and a tenth of that is 2.7, which leaves 32.3.
    CHECK(TypeOfSkill(Skill(10701), 1, 0.1) == "Active Skill [ 32.3 sec ]");  // of 35, but for the 8 that it lasts
    CHECK(TypeOfSkill(Skill(10802), 1) == "Passive Skill");
}

TEST_CASE("no slime's skill is left with a number missing") {
    const English english;
    for (const int server : {1, 2}) {
        GetData<DataTower>().InitServerType(server);
        for (const auto& [id, slime] : GetData<DataTower>().GetAllTowerDatas()) {
            for (const auto* skills : {&GetData<DataTower>().GetSettingSkillData(id),
                                       &GetData<DataTower>().GetSettingPassiveSkillData(id)}) {
                for (const DRSettingSkill* skill : *skills) {
                    // Type 1 is tried at a high level, type 2 at the first.
                    const std::string text = DescribeSkill(*skill, server == 1 ? 200 : 1);
                    INFO(skill->Id, ": ", text);
                    // A # before a space or a percent sign is a placeholder that got no number.
                    // The # of a colour tag is followed by its digits and matches neither search.
                    CHECK(text.find("# ") == text.npos);
                    CHECK(text.find("#%") == text.npos);
                }
            }
        }
    }
}

TEST_CASE("each star says what it brings, by the slime's rarity, and which skills it changes") {
    const English english;
    GetData<DataTower>().InitServerType(2);
    const auto& yolanda = *GetData<DataTower>().GetTowerData(107);
    const auto& chilbert = *GetData<DataTower>().GetTowerData(108);
    CHECK(WhatStarBrings(chilbert, 1) == "Unlocks one more core slot");
    CHECK(WhatStarBrings(chilbert, 2) == "Slime Bonus +3%");
    // The line break at the end demands that something follows the core slot for this slime.
    CHECK(WhatStarBrings(yolanda, 3).starts_with("Unlocks one more core slot\n"));
    // A star beyond those in the table gives an empty text.
    CHECK(WhatStarBrings(chilbert, 11).empty());
}
