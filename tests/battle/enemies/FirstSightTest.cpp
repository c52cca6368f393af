/*
 * Checks when a kind of enemy counts as new, and when it becomes known. The first test plays a
 * real chapter frame by frame with an overpowered hero, collects the introductions from an event
 * listener and stops once the archer is unlocked. The second uses a bare field and reads the flag
 * that the sight of an archer sets, in two game modes. The unlocks and flags are reached through
 * static calls, not through a battle object.
 */
#include <doctest/doctest.h>

#include "EnemyField.h"
#include "battle/combat/AttributeComponent.h"
#include "battle/combat/CombatContext.h"
#include "battle/combat/MasterEntity.h"
#include "battle/controls/TowerControl.h"
#include "battle/level/ChapterControl.h"
#include "data/player/MemberEnemyUnlockedDto.h"
#include "data/player/MemberInfo.h"
#include "data/tables/GameTables.h"
#include "engine/app/App.h"
#include "engine/app/Scene.h"
#include "engine/base/Random.h"
#include "framework/events/BattleEvents.h"

using namespace kelvrax;

TEST_CASE("an enemy is introduced once, when it first comes into sight, and is known after its wave") {
    LoadGameTables();
    // A fixed seed keeps the long run below repeatable.
    engine::Random::Seed(5);
    const PlayerFile player;
    constexpr int Archer = 102;
    std::vector<std::string> introduced;
    engine::Scope screen;
    {
        ChapterControl battle(1, {101});
        Hear<GameNewEnemyEventArgs>(screen, battle,
                                    [&](const auto& seen) { introduced.push_back(seen.newEnemyTip.EnemyName); });
        battle.OnEnter();
        AttributeComponent& hero = *battle.Towers().MainEntityTower()->Combat().Attributes();
        hero.Attack().SetBase(1e6f);
        hero.HealthPoint().SetBase(1e6f);
        // At 20 frames a second this gives up after 1000 seconds of battle, so an archer who never
        // becomes known fails the check and doesn't hang the test.
        for (int frame = 0; frame < 20000 && !UnlockedEnemies::Has(Archer); ++frame) {
            // The frame comes first because both updates below take their time step from the
            // clock.
            engine::App::Frame(1 / 20.0f);
            MasterEntity::Update(engine::Clock::Frame().dt);
            battle.Update(engine::Clock::Frame());
            engine::App::FrameEnd();
        }
    }
    CHECK(UnlockedEnemies::Has(Archer));
    // Counted by name, since other kinds may be introduced in the same battle.
    CHECK(std::ranges::count(introduced, "RoyalArcher") == 1);
    engine::Scene::Unload();
    CombatContext::Clear();
}

TEST_CASE("the lair introduces nobody, so the chapters still do") {
    constexpr int Archer = 102;
    // The lair goes first, so that a flag set by the chapter round can't be there when it is
    // expected to be false.
    for (const GameMode mode : {GameMode::Dungeons, GameMode::Normal}) {
        EnemyField field(Trial{.foes = {101}, .rules = mode});
        field.Add(Archer, {4, 4});
        field.Run(0.2f);
        CHECK(MemberDataManager::isNewEnemyTips(Archer) == (mode == GameMode::Normal));
    }
}
