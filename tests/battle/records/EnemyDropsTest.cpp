#include "battle/records/EnemyDrops.h"

#include <doctest/doctest.h>

#include <map>

#include "../worldeffects/WorldFight.h"
#include "PlayerFile.h"
#include "engine/base/Random.h"

using namespace kelvrax;

TEST_CASE("at most one thing drops, each as often as its probability says") {
    PlayerFile file;
    engine::Random::Seed(4);
    const std::vector<DropItem> items{{1, 1, 1000, 10000}, {2, 1, 3000, 10000}};
    const auto drops = [&](float factor) {
        std::map<int, int> found;
        for (int i = 0; i < 10000; ++i)
            for (const DropItem& item : EnemyDrops::RandomOne(items, factor)) ++found[item.Id];
        return found;
    };
    auto found = drops(1);
    CHECK(found[1] == doctest::Approx(1000).epsilon(0.1));
    CHECK(found[2] == doctest::Approx(3000).epsilon(0.1));
    found = drops(3);
    CHECK(found[1] + found[2] == 10000);
    CHECK(EnemyDrops::RandomOne({}, 1).empty());
    CHECK(EnemyDrops::RandomOne({{1, 1, 0, 10000}}, 1).empty());
}

TEST_CASE("silver that a level names isn't rolled for") {
    EnemyElement enemy;
    CHECK(EnemyDrops::SilverNum(enemy) == 0);
    enemy.Spawn.Level.SilverNum = 7;
    CHECK(EnemyDrops::SilverNum(enemy) == 7);
    EnemyDataDropItem drops;
    drops.CoinList = {{1002, 3, 100, 100}};
    enemy.Spawn.Level.Drops = &drops;
    CHECK(EnemyDrops::GoldNum(enemy) == 3);
}

TEST_CASE("what a guild adds to the gold of enemies isn't lost with their wave") {
    WorldFight fight(1, {EnumElement::Fire});
    WorldWaveControl& waves = fight.level->Waves();
    int dropped = 0;
    for (int wave = 0; wave < 11; ++wave) {
        waves.StartWave(0);
        EntityEnemy& enemy = fight.Enemy();
        dropped += EnemyDrops::GoldNum(enemy.Element());  // in this world always the same
        waves.CurrentWaveEnemyControl().CreateDropCoin(enemy);
        waves.CurrentWaveEnemyControl().CollectDrops();
    }
    REQUIRE(dropped == 66);
    CHECK(fight.level->Purse().CoinNum == 69);
}
