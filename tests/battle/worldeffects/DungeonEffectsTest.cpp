/*
 * Checks how dungeon rules turn a difficulty into numbers and into text. The first case uses a
 * rule made by hand, the second the rules from the game tables.
 */
#include "battle/worldeffects/DungeonEffects.h"

#include <doctest/doctest.h>

#include "../../data/tables/GameTables.h"
#include "data/tables/rows/DungeonRows.h"

using namespace kelvrax;
using doctest::Approx;

TEST_CASE("A rule's numbers grow with the difficulty, up to their limits") {
    const DRSettingFbmWorldEffect rule{.StartDifficulty = 3,
                                       .Param = R"({"hp":0.2,"atk":0.1})",
                                       .Growth = R"({"atk":0.05,"other":1})",
                                       .Max = R"({"atk":0.3})"};
    // Below its starting difficulty a rule gives no values.
    CHECK(WorldEffectSettingUtil::GetRealValueDic(rule, 2).empty());
    // Growth counts from difficulty 3: at 5 the attack is 0.1 + 2 * 0.05 = 0.2; at 10 it would be
    // 0.45 and is held at 0.3.
    for (const auto& [difficulty, attack] : {std::pair{3, 0.1f}, {5, 0.2f}, {10, 0.3f}}) {
        const auto values = WorldEffectSettingUtil::GetRealValueDic(rule, difficulty);
        // Growth for a name that Param lacks adds no value.
        REQUIRE(values.size() == 2);
        CHECK(values[0] == std::pair<std::string, float>("hp", 0.2f));
        CHECK(values[1].second == Approx(attack));
    }
}

TEST_CASE("The rules of the lair take turns, and each is explained with its number") {
    LoadGameTables();
    std::vector<std::string> rules;
    for (int difficulty = 1; difficulty <= 5; ++difficulty) {
        const auto lines = WorldEffectSettingUtil::CalcDescription(1, difficulty);
        REQUIRE(lines.size() == 1);
        CHECK(lines.front().find('%') != std::string::npos);
        // No placeholder may be left in the text.
        CHECK(lines.front().find_first_of("X{") == std::string::npos);
        rules.push_back(lines.front());
    }
    CHECK(rules[0] != rules[1]);
    CHECK(rules[0] == rules[4]);
    CHECK(WorldEffectSettingUtil::CalcDescription(2, 1).empty());
}
