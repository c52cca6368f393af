/*
 * Checks how the rules of a league season are read from the server's JSON and what is worked out
 * from them. The first case reads a whole configuration, the second divides a wave among the kinds
 * of enemies, and the third decides whether a season has rules to speak of. The latter two build
 * their data directly and need no JSON.
 */
#include "net/ChampionConfig.h"

#include <doctest/doctest.h>

#include "engine/record/Json.h"
#include "net/ChampionApi.h"

using namespace kelvrax;

TEST_CASE("A season's enemies arrive under the names the server gives them") {
    // The keys must be spelled as the server spells them, "MonsterAttirbute" included. A category
    // may come by name or by number: the "4" below is read as Mage.
    const auto config = rec::FromJson<ChampionGameConfig>(R"({
        "enemyConfig": {"Infantry": 101, "Boss": 106},
        "enemyBaseConfig": [{"RankEnum": "gold", "MonsterCategory": "Mage", "MonsterAttirbute":
            {"InitialHP": 55, "WavesToIncreaseHP": 3, "HPIncrease": 0.5, "MaxHP": 1e30, "SplashRateIncrease": 0.25}}],
        "passConfig": [{"StageEnum": 10, "EnemyDistribution": {"Archer": 0.25, "4": 0.25}}],
        "WorldEffectConfig": {"MoveSpeed": {"DeltaSec": 30}}})");
    CHECK(config.enemyConfig.at("Boss") == 106);
    // The binding goes by the order of the fields, so moving one of them in the struct changes
    // what these names stand for.
    const auto& [rank, category, strength] = config.enemyBaseConfig.at(0);
    CHECK(category == MonsterCategory::Mage);
    CHECK(strength.GetAttributeGroupValues(AttributeGroup::Hp) == MonsterAttirbute::Values{55, 3, 0.5f, 1e30f});
    CHECK(strength.GetAttributeGroupValues(AttributeGroup::SplashRate).increase == 0.25f);
    // A group outside the enum throws and does not pass for one whose values are all zero.
    CHECK_THROWS_AS(strength.GetAttributeGroupValues(static_cast<AttributeGroup>(18)), std::out_of_range);
    CHECK(config.passConfig.at(0).EnemyDistribution ==
          std::map<MonsterCategory, float>{{MonsterCategory::Archer, 0.25f}, {MonsterCategory::Mage, 0.25f}});
}

TEST_CASE("Infantry is what the other kinds of enemies leave of a wave") {
    MonsterSpawnConfigurationDto wave{.StageEnum = StageEnum::Boss,
                                      .TotalEnemies = 10,
                                      .IntervalToIncreaseEnemies = 3,
                                      .IncreaseEnemyCount = 2,
                                      .EnemyDistribution = {{MonsterCategory::Infantry, 0.9f},
                                                            {MonsterCategory::Archer, 0.25f},
                                                            {MonsterCategory::Mage, 0.25f},
                                                            {MonsterCategory::Boss, 0.5f}}};
    CHECK(wave.GetMonsterTotalCount(2) == 10);
    // Growth comes in whole intervals: wave 2 has none behind it and stays at 10, wave 3 has one
    // and gets 2 more.
    CHECK(wave.GetMonsterTotalCount(3) == 12);
    auto counts = wave.GetMonsterCategoryCount(0);
    // Kinds without a share are listed as well. The size is checked before the lookups, because
    // the brackets of a map add a key that is not there.
    CHECK(counts.size() == 7);
    // A quarter of 10 is cut down to 2 for Archer and for Mage, which leaves 6. Infantry's own
    // share of 0.9 is not used, and the boss is not taken off.
    CHECK(counts[MonsterCategory::Infantry] == 6);
    CHECK(counts[MonsterCategory::Archer] == 2);
    // One boss, although a share of 0.5 would make 5.
    CHECK(counts[MonsterCategory::Boss] == 1);
    // An interval of zero means that the wave never grows; it must not be divided by.
    wave.IntervalToIncreaseEnemies = 0;
    CHECK(wave.GetMonsterTotalCount(100) == 10);
}

TEST_CASE("A season has rules when one is switched on, when several slimes fight or blessings rest") {
    ChampionWorldEffectConfig rules{.StatusData = {{"EnemyMoveSpeed.multiple", "2"}}};
    // An effect that is present but not switched on does not count, and neither does the status
    // data.
    rules.DamageBoost.emplace();
    CHECK_FALSE(rules.HasEnabledEffect());
    CHECK_FALSE(SeasonTimeInfoDto{.effects = rules, .propertyStats = {{"SlimeCount", "1"}}}.HasRules());
    // Either property is enough by itself, while the effects are still switched off; a SlimeCount
    // of 1 above was not.
    for (const auto& [property, value] : {std::pair("SlimeCount", "2"), {"DisableHolyTmpBuff", "1"}})
        CHECK(SeasonTimeInfoDto{.effects = rules, .propertyStats = {{property, value}}}.HasRules());
    rules.HpFirstBelowThreshold.emplace().IsEnabled = true;
    CHECK(rules.HasEnabledEffect());
    CHECK(SeasonTimeInfoDto{.effects = rules}.HasRules());
}
