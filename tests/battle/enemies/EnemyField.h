// A battle of one hero against the enemies that a test wants, without a window. What the log says is kept.
#pragma once

#include <set>

#include "../../PlayerFile.h"
#include "../../data/tables/GameTables.h"
#include "battle/buffs/BuffAbility.h"
#include "battle/combat/AttributeComponent.h"
#include "battle/combat/CombatContext.h"
#include "battle/combat/MasterEntity.h"
#include "battle/controls/AllianceControl.h"
#include "battle/controls/GameSkillCastControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/training/Arena.h"
#include "battle/waves/WorldWaveControl.h"
#include "battle/zones/Traps.h"
#include "data/tables/enemies/DataEnemyLevel.h"
#include "engine/app/App.h"
#include "engine/app/Scene.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"

// The members below are built in the order of their declaration, before the constructor's body
// runs: first the log and its listener, then the tables and the player, and the arena last.
struct EnemyField {
    explicit EnemyField(std::vector<int> foes, int world = 0)
        : EnemyField(kelvrax::Trial{.team = {101}, .foes = std::move(foes), .world = world}) {}
    explicit EnemyField(kelvrax::Trial trial) {
        // Seeded before the arena is built, so that what it draws while being set up is the same
        // in every run as well.
        kelvrax::engine::Random::Seed(11);
        arena = std::make_unique<kelvrax::Arena>(std::move(trial));
        arena->OnEnter();
    }
    ~EnemyField() {
        // The arena goes first, while the scene and the combat context that it uses still exist.
        // Left to itself, it would be destroyed only after the body of this destructor.
        arena.reset();
        kelvrax::engine::Scene::Unload();
        kelvrax::CombatContext::Clear();
    }
    void Run(float seconds, const std::function<void()>& each = {}) {
        // Thirty frames a second, rounded down: 0.04 seconds are 1.2 and so one frame, and less
        // than a thirtieth runs none.
        for (int frame = 0; frame < static_cast<int>(seconds * 30); ++frame) {
            for (auto* shroom : arena->Allies().Zones<kelvrax::EntityFlameShroom>()) shroom->Hide();  // they stun
            kelvrax::engine::App::Frame(1 / 30.0f);
            kelvrax::MasterEntity::Update(kelvrax::engine::Clock::Frame().dt);
            arena->Update(kelvrax::engine::Clock::Frame());
            kelvrax::engine::App::FrameEnd();
            // Called when the frame is complete, so it sees everything that the frame has changed.
            if (each) each();
        }
    }
    kelvrax::WaveEnemyControl& Wave() { return arena->Waves().CurrentWaveEnemyControl(); }
    std::vector<kelvrax::EntityEnemy*> Enemies() { return Wave().GetAliveEnemies(); }
    // at() throws when nobody is alive, instead of returning an enemy that isn't there.
    kelvrax::EntityEnemy& First() { return *Enemies().at(0); }
    kelvrax::EntityTower& Hero() { return *arena->Towers().MainEntityTower(); }
    void Unshield() {  // the first hit would only break the heroes' shields
        for (kelvrax::EntityTower* hero : arena->Towers().All()) hero->Combat().Attributes()->ShieldValue().SetBase(0);
    }
    // A further one, with the numbers of its first wave; whom only others call has none, and takes the first enemy's.
    kelvrax::EntityEnemy& Add(int kind, kelvrax::engine::Vec3 place) {
        using namespace kelvrax;
        const auto& levels = GetData<DataEnemyLevel>();
        // Rows are numbered by kind and wave: kind 304 asks for row 304001.
        const auto own = levels.GetEnemyLevelData(kind * 1000 + 1);
        const EnemySpawnTimeData spawn(own ? *own : levels.GetEnemyLevelData(101001).value());
        return Harden(*Wave().CreateEnemy(EnemyElement::Create(spawn, GetData<DataEnemy>().GetEnemyData(kind)), place));
    }
    // The hero doesn't kill it meanwhile.
    static kelvrax::EntityEnemy& Harden(kelvrax::EntityEnemy& enemy) {
        // With so much health, a test that wants the enemy dead has to use DieNow, lower the
        // health again or deal damage by the share of MaxHP.
        constexpr double Plenty = 1e12;
        enemy.Combat().Attributes()->HealthPointMax().SetBase(Plenty);
        enemy.Combat().Attributes()->HealthPoint().SetBase(Plenty);
        enemy.Combat().Attributes()->DeathResistance().SetBase(1000);
        enemy.ResetDamageBefore();
        return enemy;
    }
    // A duration of 0 or less stands for no end. Expired buffs are skipped, and the set names each
    // kind once however often it is stacked.
    std::set<std::string> EndlessBuffs() {
        std::set<std::string> names;
        for (const std::string& name : Hero().Combat().Buffs()->GetOwnBuffNames())
            for (const auto* buff : Hero().Combat().GetBuffsByName(name))
                if (!buff->IsExpired() && buff->GetDuration() <= 0) names.insert(name);
        return names;
    }

    std::string log;
    // Keeps errors and worse only, so an empty log means that none came. It is declared after the
    // log it writes to, and before the tables, so that errors while loading them are caught too.
    const kelvrax::engine::Log::Listening listening{[this](kelvrax::engine::LogLevel level, std::string_view line) {
        if (level >= kelvrax::engine::LogLevel::Error) log += std::string(line) + "\n";
    }};
    // A member only for the sake of its place: the comma runs the loading before player and arena
    // are built, and the value is always true.
    const bool loaded = (LoadGameTables(), true);
    PlayerFile player;
    std::unique_ptr<kelvrax::Arena> arena;
};
