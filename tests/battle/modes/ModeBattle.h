// A battle of any mode, without a window, as its scene would run it.
//   ModeBattle<RaidLevelControl> raid({.FightTowerIdList = {101}, …});   raid.Run(10);   raid.Strike(0.5f);
#pragma once

#include "../../PlayerFile.h"
#include "../../data/tables/GameTables.h"
#include "battle/combat/CombatContext.h"
#include "battle/combat/MasterEntity.h"
#include "battle/controls/TowerControl.h"
#include "battle/modes/ModeLevel.h"
#include "battle/waves/WorldWaveControl.h"
#include "engine/app/App.h"
#include "engine/app/Scene.h"
#include "engine/base/Random.h"
#include "ui/OpenUIForm.h"

// Holds one level at a time and moves it on by hand, frame by frame. Without data the constructor
// only prepares tables and player, so a test can change the player's file before it calls Enter().
template <class Level>
struct ModeBattle {
    ModeBattle() {
        LoadGameTables();
        // The same seed for each battle, so chance falls alike in every run.
        kelvrax::engine::Random::Seed(5);
    }
    explicit ModeBattle(const kelvrax::ProcedureData& data) : ModeBattle() { Enter(data); }
    ~ModeBattle() { Leave(); }

    void Enter(const kelvrax::ProcedureData& data) {
        Leave();
        level = std::make_unique<Level>(data);
        level->OnEnter();
    }
    // The forms go first, since they may hold a reference to the level; the scene and the combat
    // context go only after the level that uses them. It also works without a level, as Enter()
    // needs on its first call.
    void Leave() {
        kelvrax::engine::UIForms::CloseAll();
        level.reset();
        kelvrax::engine::Scene::Unload();
        kelvrax::CombatContext::Clear();
    }
    // Goes in whole frames of a twentieth of a second, rounded to the nearest: 0.05 gives 0.05 *
    // 20 + 0.5 = 1.5, so one frame, and 0.1 gives two. Needs a level that has been entered.
    void Run(float seconds) {
        using kelvrax::engine::App;
        for (int frame = 0; frame < static_cast<int>(seconds * 20 + 0.5f); ++frame) {
            App::Frame(1 / 20.f);
            kelvrax::MasterEntity::Update(1 / 20.f);
            level->Update(kelvrax::engine::Clock::Frame());
            App::FrameEnd();
        }
    }

    kelvrax::EntityTower& Hero() { return *level->Towers().MainEntityTower(); }
    void HoldHero() {  // it neither falls nor strikes by itself
        kelvrax::AttributeComponent& hero = *Hero().Combat().Attributes();
        // The maximum is raised first, so that the health set next never lies above it.
        hero.HealthPointMax().SetBase(1e12f);
        hero.HealthPoint().SetBase(1e12f);
        Hero().Combat().AddActionControl("test", kelvrax::ActionControlType::AttackForbid);
    }
    kelvrax::EntityEnemy& Boss() { return *level->Waves().CurrentWaveEnemyControl().GetBoss(); }
    // Needs a boss in the present wave. The resistance to death is taken away before each strike,
    // so that a hit that is hard enough does kill.
    void Strike(float damage) {
        kelvrax::EntityEnemy& boss = Boss();
        boss.Combat().Attributes()->DeathResistance().SetBase(0);
        Hero().Hit(boss, damage);
    }

    // Declared before the level, so it is destroyed after it.
    PlayerFile player;
    std::unique_ptr<Level> level;
};
