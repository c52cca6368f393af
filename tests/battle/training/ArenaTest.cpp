/*
 * Plays a battle without a window and writes it down as text, so that two runs can be compared.
 * Each run seeds the random numbers, steps app, combat and arena in the same order, and cleans up
 * the global state behind it.
 */
#include "battle/training/Arena.h"

#include <doctest/doctest.h>

#include "../../PlayerFile.h"
#include "../../data/tables/GameTables.h"
#include "battle/combat/BattleHash.h"
#include "battle/combat/CombatContext.h"
#include "battle/combat/MasterEntity.h"
#include "battle/controls/TowerControl.h"
#include "battle/waves/WorldWaveControl.h"
#include "engine/app/App.h"
#include "engine/app/Scene.h"
#include "engine/base/Random.h"

using namespace kelvrax;

namespace {

// What a minute of fighting looks like, a line for each half second.
std::string Minute(float speed) {
    engine::Random::Seed(11);
    engine::Clock::SetSpeed(speed);
    std::string story;
    {
        // The block ends the arena before the scene and the combat context are cleared.
        Arena arena({.team = {101, 104}, .foes = {101, 102, 105, 101}});
        arena.OnEnter();
        // At speed 5 there are 720 frames instead of 3600 for the same minute, and each line
        // covers 2.5 seconds.
        for (int frame = 1; frame <= 3600 / static_cast<int>(speed); ++frame) {
            engine::App::Frame(1 / 60.0f);
            MasterEntity::Update(engine::Clock::Frame().dt);
            arena.Update(engine::Clock::Frame());
            engine::App::FrameEnd();
            if (frame % 30 != 0) continue;
            for (const EntityTower* tower : arena.Towers().All()) story += fmt::format("{} ", tower->HP());
            story += fmt::format("{} {:08x}\n", arena.Waves().CurrentWaveEnemyControl().GetAliveEnemies().size(),
                                 BattleHash());
        }
        CHECK(arena.Purse().KillEnemyCount > 0);
    }
    engine::Clock::SetSpeed(1);
    engine::Scene::Unload();
    CombatContext::Clear();
    return story;
}

}  // namespace

TEST_CASE("Heroes and enemies fight without a window, and the same seed tells the same story") {
    LoadGameTables();
    const PlayerFile player;
    const std::string story = Minute(1);
    CHECK(Minute(1) == story);
    // Longer steps may change the fight, so speed 5 is compared only with itself.
    CHECK(Minute(5) == Minute(5));
}
