/*
 * Loads small handmade tables into three loaders and checks which row each of them picks: skill
 * parameters by level and star, battle areas by mode and world, artifact skills by level. Each
 * case has a loader of its own, so changed rows don't reach the next one. HalloweenGift is a
 * shared instance, which is why the last case sets it back to false.
 */
#include <doctest/doctest.h>

#include "GameTables.h"
#include "data/tables/DataTableMaking.h"
#include "data/tables/artifacts/DataArtifactLoader.h"
#include "data/tables/skills/DataBattleArea.h"
#include "data/tables/skills/DataSkillConfig.h"

using namespace kelvrax;

TEST_CASE("a skill's parameters are those of the last row reached, grown to its level") {
    DataSkillConfig data;
    // The rows aren't sorted by level: the one for level 1 stands after those for level 5. Two
    // rows of skill 7 share level 5 and differ in their star level.
    LoadWith(data, {{"SkillLevelGrowth",
                     TableFile<DRSkillLevelGrowth>({
                         {.Id = 1, .SkillId = 7, .SkillLevel = 5, .SkillStarLevel = 2, .SkillParams = "star"},
                         {.Id = 2, .SkillId = 7, .SkillLevel = 5, .SkillParams = "base"},
                         {.Id = 3,
                          .SkillId = 7,
                          .SkillLevel = 1,
                          .SkillParams = R"({"param1":10,"cd":5,"x":1})",
                          .SkillGrowth = R"({"param1":2,"x":1,"y":1})",
                          .GrowthInterval = R"({"param1":3,"x":0})"},
                         {.Id = 4, .SkillId = 9, .SkillLevel = 3, .SkillParams = "nine"},
                     })}});
    // Turns a level that wasn't found into "none", so that it can be compared like any other text.
    const auto params = [](const std::optional<SkillLevelConfig>& level) {
        return level ? level->SkillParams : "none";
    };
    CHECK(params(data.GetSkillLevelByLevel(7, 0, false)) == "none");
    // Level 4 has reached only the row of level 1. For param1 that is (4 - 1) / 3 = 1 step of 2,
    // so 10 becomes 12. cd has no growth and stays, x has the interval 0 and stays, and y has
    // growth but no parameter, so it isn't added.
    CHECK(params(data.GetSkillLevelByLevel(7, 4, false)) == R"({"cd":5.0,"param1":12.0,"x":1.0})");
    // With the flag set, none of the rows loaded here is found.
    CHECK(params(data.GetSkillLevelByLevel(7, 4, true)) == "none");
    // At level 9 both rows of level 5 are reached: this call takes the one with a star level,
    // GetSkillLevel the one without.
    CHECK(params(data.GetSkillLevelByLevel(7, 9, false)) == "star");
    CHECK(params(data.GetSkillLevel(7, 9, false)) == "base");
    // The third argument is the star level: 3 reaches the row that asks for 2, while 1 doesn't and
    // falls back to the base row.
    CHECK(params(data.GetSkillLevel4ElementReaction(7, 9, 3, false)) == "star");
    CHECK(params(data.GetSkillLevel4ElementReaction(7, 9, 1, false)) == "base");
    CHECK(data.GetSkillLevelGrowthWithStar(7, false).size() == 1);

    // Blanks after the comma and the # do no harm, and the result keeps the order of the text,
    // skill 9 first.
    const auto both = data.GetSkillLevelConfigs("Damage#9, Time# 7", 5, false);
    REQUIRE(both.size() == 2);
    CHECK(both[0].SkillId == 9);
    // Skill 9 starts at level 3, so at level 2 it is left out and only skill 7 remains.
    CHECK(data.GetSkillLevelConfigs("Damage#9,Time#7", 2, false).size() == 1);
    CHECK_THROWS(data.GetSkillLevelConfigs("Damage", 2, false));
    // Changes the row with Id 4 in the loaded data, and later lookups have to show it.
    data.UpdateSkillGrowth(4, "tried", false);
    CHECK(params(data.GetSkillLevelByLevel(9, 3, false)) == "tried");
}

TEST_CASE("a skill's area is that of the battle's kind and world, else the general one") {
    DataBattleArea data;
    LoadWith(
        data,
        {{"BattleAreaConfig",
          TableFile<DRBattleAreaConfig>({
              {.Id = 1,
               .Normal = R"([{"worldId":0,"scale":"1.5","offSetPos":"0.5"}])",
               .Hard =
                   R"([{"worldId":0,"scale":"1,2"},{"worldId":3,"scale":"1,2,3","offSetPos":"1,2,3,4","isMask":false}])"},
              {.Id = 2, .Normal = R"([{"worldId":2,"scale":"x"}])"},
          })}});
    // Pvp reads the Normal column here. World 5 has no entry, so the one of world 0 serves. A
    // single number fills all three axes of the scale, but only x of the offset.
    const auto* general = data.GetSkillConfig(GameMode::Pvp, 1, 5);
    CHECK(general->scale == engine::Vec3{1.5f, 1.5f, 1.5f});
    CHECK(general->offSetPos == engine::Vec3{0.5f, 0, 0});
    CHECK(general->isMask);
    // "1,2" is neither one number nor three, so the scale falls back to 1 on every axis.
    CHECK(data.GetSkillConfig(GameMode::Hard, 1, 5)->scale == engine::Vec3{1, 1, 1});
    CHECK(data.GetSkillConfig(GameMode::Hard, 1, 3)->scale == engine::Vec3{1, 2, 3});
    // Four numbers are no position either, and the offset becomes zero.
    CHECK(data.GetSkillConfig(GameMode::Hard, 1, 3)->offSetPos == engine::Vec3{});
    CHECK_FALSE(data.GetSkillConfig(GameMode::Hard, 1, 3)->isMask);
    // Area 2 has an entry for world 2 but none for world 0 to fall back on; area 9 has no row.
    // Both give null.
    CHECK(data.GetSkillConfig(GameMode::Normal, 2, 4) == nullptr);
    CHECK(data.GetSkillConfig(GameMode::Normal, 9, 4) == nullptr);
}

TEST_CASE("an artifact keeps the skill of the last level that unlocked one, and is drawn when it may be") {
    LoadGameTables();
    DataArtifactLoader data;
    LoadWith(data,
             {{"SettingArtifact",
               TableFile<DRSettingArtifact>(
                   {{.Id = 1, .ArtifactId = 5, .ArtifactQuality = 40, .FragmentMaterialId = 8, .ExtractState = 1},
                    {.Id = 2, .ArtifactId = 100023, .ArtifactQuality = 40, .FragmentMaterialId = 9}})},
              {"SettingArtifactSkillLevel", TableFile<DRSettingArtifactSkillLevel>(
                                                {{.Id = 1, .ArtifactId = 5, .ArtifactLevel = 10, .SkillIds = "c"},
                                                 {.Id = 2, .ArtifactId = 5, .ArtifactLevel = 1, .SkillIds = "a"},
                                                 {.Id = 3, .ArtifactId = 5, .ArtifactLevel = 5, .SkillIds = "b"}})}});
    // The skills come at levels 1, 5 and 10, listed out of order in the table. Level 7 has passed
    // 1 and 5, so "b" counts; level 10 itself already gives "c".
    CHECK(data.GetArtifactSkillLevelInfo(5, 7)->SkillIds == "b");
    CHECK(data.GetArtifactSkillLevelInfo(5, 10)->SkillIds == "c");
    CHECK(data.GetArtifactSkillLevelInfo(5, 0) == nullptr);
    CHECK(data.GetArtifactSkillLevelTestDto(5, 7) == nullptr);
    CHECK(data.GetMaxStarByArtifactId(5) == 0);

    HalloweenGift::Instance().canGet = false;
    // The plain number lists both artifacts whatever canGet says; the overload for the enum heeds
    // it.
    CHECK(data.ListSettingByQuality(40).size() == 2);
    CHECK(data.ListSettingByQuality(ArtifactQualityEnum::EPIC).size() == 1);
    // Leaving out fragment material 8 leaves nothing, so the one listed above was artifact 5, and
    // it is 100023 that depends on canGet.
    CHECK(data.ListSettingByQualityWithExclude(ArtifactQualityEnum::EPIC, 8).empty());
    HalloweenGift::Instance().canGet = true;
    CHECK(data.ListSettingByQuality(ArtifactQualityEnum::EPIC).size() == 2);
    HalloweenGift::Instance().canGet = false;
}
