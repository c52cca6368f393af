/*
 * Plays the game's worlds by their real tables to see that each can be cleared, and compares where
 * slimes stand. Worlds picks the worlds, WavesToMeetAll cuts each down to the waves worth playing,
 * and Wins plays one of them by killing whatever is in reach. LoadGameTables has to come before
 * the lists are made, as they are read from those tables.
 */
#include <doctest/doctest.h>

#include "../worldeffects/WorldFight.h"
#include "data/tables/enemies/DataEnemySpawnTime.h"
#include "data/tables/worlds/DataGameWorld.h"
#include "data/tables/worlds/DataWorldLevel.h"

using namespace kelvrax;

namespace {

constexpr float Patience = 120;  // seconds of a wave

std::vector<int> Worlds() {
    std::vector<int> worlds;
    for (const GameWorldData& world : GetData<DataGameWorld>().GetAllGameWorldData())
        if (world.Row.GameMode == "Normal" || world.Row.GameMode == "Hard" || world.Row.GameMode == "Hell")
            worlds.push_back(world.Id);
    return worlds;
}

// The waves that bring somebody new, and the last one
std::vector<int> WavesToMeetAll(int world) {
    // A wave counts as new if it makes the set of met enemies grow. Waves with enemies {1}, {1},
    // {1, 2}, {2} give 0, 2 and 3: the last is taken though it brings nobody new, so that the end
    // of the world is reached. A world without rows gives an empty list.
    const auto rows = GetData<DataWorldLevel>().getWorldLevelByWorldId(world);
    std::vector<int> waves;
    std::set<int> met;
    for (std::size_t i = 0; i < rows.size(); ++i) {
        const std::size_t before = met.size();
        for (const EnemySpawnTimeData& row : GetData<DataEnemySpawnTime>().getEnemySpawnTimeDataByLevelId(rows[i]->Id))
            met.insert(row.Level.DrEnemyLevel.EnemyId);
        if (met.size() > before || i + 1 == rows.size()) waves.push_back(static_cast<int>(i));
    }
    return waves;
}

// Jumps to the wave unless it is already running, then kills every tenth of a second what can be
// attacked and is in reach. Enemies who never come within reach let Patience run out, and the
// result is false. The last wave has no next one, so game over counts as won too; this needs a
// hero who doesn't fall.
bool Wins(WorldFight& fight, int wave) {
    LevelControl& level = *fight.level;
    if (level.CurrentWaveIndex() != wave) level.Waves().StartWave(wave);
    const float end = level.LevelSpendTime + Patience;
    while (level.CurrentWaveIndex() == wave && !level.IsGameOver() && level.LevelSpendTime < end) {
        fight.Pass(0.1f);
        for (EntityEnemy* enemy : fight.Enemies())
            if (enemy->CanAttacked() && enemy->InReach()) enemy->DieNow();
    }
    return level.CurrentWaveIndex() > wave || level.IsGameOver();
}

}  // namespace

TEST_CASE("A hero without the talent for more reach who kills at once whatever it reaches clears all worlds") {
    LoadGameTables();
    const std::vector<int> worlds = Worlds();
    CHECK(worlds.size() == 60);
    for (const int world : worlds) {
        WorldFight fight(world, {EnumElement::Fire});
        // So much health that no enemy ends the battle by killing her. Reset comes second, as it
        // fills up to the new maximum.
        fight.Slime().Combat().Attributes()->HealthPointMax().SetBase(1e12f);
        fight.Slime().Combat().CurrentHealth().Reset();
        for (const int wave : WavesToMeetAll(world)) {
            INFO("world ", world, ", wave ", wave + 1);
            REQUIRE(Wins(fight, wave));
        }
        CHECK(fight.level->IsGameOver());
    }
}

TEST_CASE("Slimes stand in the same places of the wall in each difficulty") {
    const auto onWall = [](int world) {
        const WorldFight fight(world, {EnumElement::Fire, EnumElement::Water, EnumElement::Wind});
        std::vector<float> heights;
        // Heights are taken relative to the player's entity, so a wall that lies higher or lower
        // in another world makes no difference.
        for (const EntityTower* slime : fight.level->Towers().All())
            heights.push_back(slime->GetNode().WorldPosition().y -
                              fight.level->Towers().entityPlayer()->GetNode().WorldPosition().y);
        return heights;
    };
    const std::vector<float> usual = onWall(1);
    for (const int world : {101, 201}) {
        const std::vector<float> here = onWall(world);
        // Must hold before the loop, which indexes both lists by the length of the first.
        REQUIRE(here.size() == usual.size());
        for (std::size_t i = 0; i < usual.size(); ++i) CHECK(here[i] == doctest::Approx(usual[i]));
    }
}
