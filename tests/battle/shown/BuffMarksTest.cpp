/*
 * Gives buffs and statuses to a hero and an enemy in a real arena and reads the marks beside them:
 * whether they show, the number on them and the bar of elapsed time. Adding a buff shows its mark
 * at once, while the tests run a frame after removing buffs before they look again. Marks are
 * found by their place in the hero's container, so the order in which buffs are added matters. A
 * second test goes through the tables alone, without a battle.
 */
#include "battle/shown/BuffMarks.h"

#include <doctest/doctest.h>

#include "../../PlayerFile.h"
#include "../../data/tables/GameTables.h"
#include "battle/combat/CombatContext.h"
#include "battle/combat/MasterEntity.h"
#include "battle/controls/TowerControl.h"
#include "battle/training/Arena.h"
#include "battle/waves/WorldWaveControl.h"
#include "data/tables/skills/DataBuffMark.h"
#include "data/tables/skills/DataStatusConfig.h"
#include "engine/app/App.h"
#include "engine/app/Scene.h"
#include "engine/draw/Bar.h"
#include "engine/text/Label.h"
#include "engine/ui/Markup.h"

using namespace kelvrax;

TEST_CASE("A mark shows as long as its fighter has one of the buffs that it stands for") {
    LoadGameTables();
    const PlayerFile player;
    {
        // The inner block ends the arena's life before the scene is unloaded and the combat
        // context cleared below.
        Arena arena({.team = {101}, .foes = {101}});
        arena.OnEnter();
        // Moves the application and the combat entities by a sixtieth of a second, but leaves out
        // arena.Update, which the waiting loop below calls for itself.
        const auto frame = [&] {
            engine::App::Frame(1 / 60.0f);
            MasterEntity::Update(1 / 60.0f);
        };
        // Waits at most 120 frames for the first enemy of the wave; the REQUIRE after it stops the
        // test before front() is called on an empty list.
        for (int i = 0; i < 120 && arena.Waves().CurrentWaveEnemyControl().GetAliveEnemies().empty(); ++i) {
            engine::App::Frame(1 / 60.0f);
            arena.Update(engine::Clock::Frame());
        }
        REQUIRE(!arena.Waves().CurrentWaveEnemyControl().GetAliveEnemies().empty());
        EntityEnemy& enemy = *arena.Waves().CurrentWaveEnemyControl().GetAliveEnemies().front();
        EntityTower& hero = *arena.Towers().MainEntityTower();

        // Two hypnosis buffs overlap. Taking off the later one must not take away the mark while
        // the earlier one still runs.
        enemy.Combat().AddBuff({.BuffName = "FlowerCannonHypnosis", .Duration = 5});
        enemy.Combat().AddBuff({.BuffName = "DreamLinkHypnosis", .Duration = 5});
        CHECK(enemy.Marks().Shows("DreamLinkHypnosis"));
        enemy.Combat().RemoveBuff("DreamLinkHypnosis");
        frame();
        CHECK(enemy.Marks().Shows("FlowerCannonHypnosis"));
        enemy.Combat().RemoveBuff("FlowerCannonHypnosis");
        frame();
        CHECK(!enemy.Marks().Shows("FlowerCannonHypnosis"));

        enemy.Combat().AddStatus({.Name = "Vertigo", .Seconds = 2});
        CHECK(enemy.Marks().Shows("Vertigo"));
        // Unlike the buffs above, a status takes its mark along at once, without a frame in
        // between.
        enemy.Combat().OnStatusRemove("Vertigo");
        CHECK(!enemy.Marks().Shows("Vertigo"));

        hero.Combat().AddStatus({.Name = "ChiHuan", .Value = -5, .Seconds = 3});
        hero.Combat().AddBuff({.BuffName = "Silence", .Duration = 5});
        CHECK(hero.Marks().Shows("ChiHuan"));
        CHECK(hero.Marks().Shows("Silence"));

        // ChiHuan and Silence came first and last longer than this part of the test, so the next
        // mark is the third child, at index 2.
        const auto part = [&](const char* id) {
            return engine::Markup::Find(hero.Find<engine::Node>("buffCont")->Child(2), id);
        };
        for (int i = 0; i < 3; ++i) hero.Combat().AddBuff({.BuffName = "BarbarianEndure", .Duration = 1});
        // 30 frames of 1/60 second are half of the buff's one second, hence a bar at about 0.5.
        // The three equal buffs share one mark that reads 3.
        for (int i = 0; i < 30; ++i) frame();
        CHECK(part("countText")->Get<engine::Label>()->Text() == "3");
        CHECK(part("elapsed")->Get<engine::Bar>()->Value() == doctest::Approx(0.5).epsilon(0.1));
        // Silence and ChiHuan were given once each, and a mark of that kind hides its number.
        CHECK_FALSE(engine::Markup::Find(hero.Find<engine::Node>("buffCont")->Child(0), "countText")->Active());
        hero.Combat().RemoveAllBuffs();
        // After the clearing, places start again at 0: the first buff gets index 0, and the one
        // given twice gets index 1.
        for (const char* buff : {"RaidBoss12Shihua", "RaidBoss5BleedCureReduce", "RaidBoss5BleedCureReduce"})
            hero.Combat().AddBuff({.BuffName = buff, .Duration = 5});
        frame();
        const auto count = [&](std::size_t icon) {
            return engine::Markup::Find(hero.Find<engine::Node>("buffCont")->Child(icon), "countText");
        };
        CHECK(count(0)->Active());  // so many blows free it
        CHECK(count(0)->Get<engine::Label>()->Text() == "1");
        CHECK_FALSE(count(1)->Active());  // nobody counts wounds
        hero.Combat().RemoveAllBuffs();
        hero.Combat().AddBuff({.BuffName = "DeathPlunder", .Duration = 5});
        frame();
        CHECK_FALSE(count(0)->Active());  // alone it never becomes more
        // DeathPlunder and DeathHarvest share a mark, and its number adds up both: 1 + 2 = 3.
        for (int i = 0; i < 2; ++i) hero.Combat().AddBuff({.BuffName = "DeathHarvest", .Duration = 5});
        frame();
        CHECK(count(0)->Get<engine::Label>()->Text() == "3");  // both make it stronger
        hero.Combat().RemoveAllBuffs();
        frame();
        CHECK(!hero.Marks().Shows("ChiHuan"));
        CHECK(!hero.Marks().Shows("Silence"));
    }
    engine::Scene::Unload();
    CombatContext::Clear();
}

TEST_CASE("Each small picture beside a hero is explained when the hero is tapped") {
    LoadGameTables();
    // Looks up the hero marks of each status. A mark without an icon is let through, as there is
    // no picture to explain; any other needs a display name. The status ID is printed on failure.
    for (const StatusConfig& status : GetData<DataStatusConfig>().All())
        for (const BuffMark* mark : GetData<DataBuffMark>().Of("Hero", status.ID))
            CHECK_MESSAGE((mark->Icon.empty() || !status.DisplayName.empty()), status.ID);
}
