#include "battle/modes/ChampionWaves.h"

#include <doctest/doctest.h>

#include "data/tables/GameTables.h"

using namespace kelvrax;

namespace {

MonsterBaseAttributeConfigurationDto Kind(MonsterCategory category, const char* rank = "gold") {
    MonsterBaseAttributeConfigurationDto kind{.RankEnum = rank, .MonsterCategory = category};
    kind.MonsterAttirbute.groups[static_cast<int>(AttributeGroup::CoinDrop)] = {5, 0, 0, 5};
    return kind;
}
ChampionGameConfigDto Config() {
    const auto rules = [](StageEnum stage, int interval) {
        return MonsterSpawnConfigurationDto{.StageEnum = stage,
                                            .AppearingInterval = interval,
                                            .BaseLevelTime = 15000,
                                            .TotalEnemies = 30,
                                            .EnemyDistribution = {{MonsterCategory::Archer, 0.5f}}};
    };
    return {.enemyConfig = {{"Infantry", 101}, {"Archer", 102}, {"Boss", 106}},
            .enemyBaseConfig = {Kind(MonsterCategory::Infantry), Kind(MonsterCategory::Archer),
                                Kind(MonsterCategory::Boss)},
            .enemyAdjustment = {{}},
            .passConfig = {rules(StageEnum::Normal, 0), rules(StageEnum::Elite, 5), rules(StageEnum::Boss, 10)}};
}
ChampionWaves Waves(ChampionGameConfigDto config = Config()) {
    LoadGameTables();
    return ChampionWaves(std::make_shared<ChampionGameConfigDto>(std::move(config)));
}

}  // namespace

TEST_CASE("Each tenth wave has a boss, whom twenty others follow") {
    const ChampionWaves waves = Waves();
    CHECK(waves.Rank() == RankEnum::Gold);
    CHECK(waves.StageOf(6) == StageEnum::Normal);
    CHECK(waves.StageOf(14) == StageEnum::Elite);
    CHECK(waves.StageOf(9) == StageEnum::Boss);

    const auto wave = waves.CoverData(9);
    REQUIRE(wave.size() == 31);
    CHECK(wave[10].Level.DrEnemyLevel.EnemyId == 106);
    CHECK(wave[30].ShowSpawnTime == 15000);
    CHECK(std::ranges::count(wave, 102, [](const auto& enemy) { return enemy.Level.DrEnemyLevel.EnemyId; }) == 15);
    CHECK(waves.SilverOf(0) == 150);
}

TEST_CASE("A league's level that nobody knows is the highest, none the lowest") {
    ChampionGameConfigDto config = Config();
    config.enemyBaseConfig.front().RankEnum = "Diamond";
    CHECK(Waves(config).Rank() == RankEnum::Glory);
    config.enemyBaseConfig.front().RankEnum = " ";
    CHECK(Waves(config).Rank() == RankEnum::Bronze);
}

TEST_CASE("Whom the server doesn't name stays away") {
    ChampionGameConfigDto config = Config();
    config.enemyConfig.erase("Archer");
    CHECK(Waves(config).CoverData(0).size() == 15);
    config.passConfig.clear();
    CHECK(Waves(config).CoverData(0).empty());
}
