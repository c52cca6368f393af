/*
 * Checks how ChampionWaves turns a league group's configuration into the rank, the stage and the
 * enemies of a wave. Waves() loads the game tables and then hands a configuration, as
 * LeagueGroup() makes it or changed by the test, to a new ChampionWaves. Waves are counted from
 * zero, so index 9 is the tenth.
 */
#include "battle/modes/ChampionWaves.h"

#include <doctest/doctest.h>

#include "LeagueGroup.h"
#include "data/tables/GameTables.h"

using namespace kelvrax;

namespace {

ChampionWaves Waves(ChampionGameConfigDto config = LeagueGroup()) {
    LoadGameTables();
    return ChampionWaves(std::make_shared<ChampionGameConfigDto>(std::move(config)));
}

}  // namespace

TEST_CASE("Each tenth wave has a boss, whom twenty others follow") {
    const ChampionWaves waves = Waves();
    CHECK(waves.Rank() == RankEnum::Gold);
    CHECK(waves.StageOf(6) == StageEnum::Normal);
    CHECK(waves.StageOf(14) == StageEnum::Elite);
    // The tenth wave fits the elite interval of 5 as well as the boss interval of 10, and the boss
    // goes first.
    CHECK(waves.StageOf(9) == StageEnum::Boss);

    const auto wave = waves.CoverData(9);
    // The thirty of TotalEnemies and the boss on top; ten come before it and twenty after, so it
    // has index 10.
    REQUIRE(wave.size() == 31);
    CHECK(wave[10].Level.DrEnemyLevel.EnemyId == 106);
    CHECK(wave[30].ShowSpawnTime == 15000);
    // Half of thirty: the boss doesn't count towards the archers' share.
    CHECK(std::ranges::count(wave, 102, [](const auto& enemy) { return enemy.Level.DrEnemyLevel.EnemyId; }) == 15);
}

TEST_CASE("A league's level that nobody knows is the highest, none the lowest") {
    ChampionGameConfigDto config = LeagueGroup();
    config.enemyBaseConfig.front().RankEnum = "Diamond";
    CHECK(Waves(config).Rank() == RankEnum::Glory);
    config.enemyBaseConfig.front().RankEnum = " ";
    CHECK(Waves(config).Rank() == RankEnum::Bronze);
}

TEST_CASE("Whom the server doesn't name stays away") {
    ChampionGameConfigDto config = LeagueGroup();
    config.enemyConfig.erase("Archer");
    // The fifteen archers drop out and nobody takes their places.
    CHECK(Waves(config).CoverData(0).size() == 15);
    config.passConfig.clear();
    CHECK(Waves(config).CoverData(0).empty());
}
