// A duel without a screen, from a seed; it begins at once.
#pragma once

#include "../../PlayerFile.h"
#include "../../data/tables/GameTables.h"
#include "app/scenes/TrialDuel.h"
#include "battle/combat/CombatContext.h"
#include "battle/combat/MasterEntity.h"
#include "battle/controls/GameSkillCastControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/duel/DuelWaves.h"
#include "data/player/GameInfo.h"
#include "engine/app/App.h"
#include "engine/app/Scene.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"

struct DuelFight {
    using Change = std::function<void(kelvrax::DuelConfig&)>;
    // The seed is set before the duel is made, so chance in its setup follows from it too. A
    // change gets the config before TrialDuel does, the last moment to alter it ahead of the
    // start.
    DuelFight(std::uint64_t seed, const kelvrax::Trial& attacker, const kelvrax::Trial& defender,
              const Change& change = {}, kelvrax::GameMode mode = kelvrax::GameMode::Pvp) {
        using namespace kelvrax;
        GameInfo::Change([](GameInfoDto& game) { game.SwitchSkillSlime = true, game.SkillCastMode = 1; });
        engine::Random::Seed(seed);
        const auto config = TrialDuelConfig(attacker, defender);
        if (change) change(*config);
        duel = std::make_unique<TrialDuel>(attacker, defender, config, mode);
        duel->OnEnter();
        duel->Begin();
    }
    // The duel goes first, while the scene and the fighters it was built on still exist.
    ~DuelFight() {
        duel.reset();
        kelvrax::engine::Scene::Unload();
        kelvrax::CombatContext::Clear();
    }
    void Run(float seconds, float frame = 1 / 30.f) {
        using namespace kelvrax;
        // Runs whole frames and stops early once the duel is decided, so a test can't rely on the
        // full time having passed.
        for (float left = seconds; left > 0 && !duel->IsGameOver(); left -= frame) {
            engine::App::Frame(frame);
            // Entities move before the duel does, and both get their time from the clock that
            // App::Frame has just set.
            MasterEntity::Update(engine::Clock::Frame().dt);
            duel->Update(engine::Clock::Frame());
            engine::App::FrameEnd();
        }
    }
    // For tests in which only they do something
    void Disarm() {
        for (kelvrax::DuelSide* side : {&duel->Attacker(), &duel->Defender()}) {
            for (kelvrax::EntityTower* tower : side->Towers().All())
                tower->Combat().AddActionControl("test", kelvrax::ActionControlType::AttackForbid);
            for (const auto& cast : side->Casts().Casts()) cast->SetSilence(true);
        }
    }
    static void Slay(kelvrax::DuelSide& side, kelvrax::EntityEnemy& enemy) {
        // Takes away the enemy's resistance to death first, then has the side's main hero deal the
        // blow.
        enemy.Combat().Attributes()->DeathResistance().SetBase(0);
        side.Towers().MainEntityTower()->Hit(enemy, 1e15f);
    }

    std::string log;
    // Declared after log and so destroyed before it, because it writes there through this.
    const kelvrax::engine::Log::Listening listening{[this](kelvrax::engine::LogLevel level, std::string_view line) {
        if (level >= kelvrax::engine::LogLevel::Error) log += std::string(line) + "\n";
    }};
    // Members are set up in order, so the tables are loaded before player and before the
    // constructor's body builds the duel.
    const bool loaded = (LoadGameTables(), true);
    PlayerFile player;
    std::unique_ptr<kelvrax::TrialDuel> duel;
};
