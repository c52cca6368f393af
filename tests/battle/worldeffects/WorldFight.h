// A real battle in any world, without a window, for a team of the elements that a test asks for.
#pragma once

#include "../../PlayerFile.h"
#include "../../data/tables/GameTables.h"
#include "battle/LevelControl.h"
#include "battle/combat/CombatContext.h"
#include "battle/combat/DamageAction.h"
#include "battle/combat/MasterEntity.h"
#include "battle/controls/TowerControl.h"
#include "battle/waves/WorldWaveControl.h"
#include "battle/worldeffects/WorldEffectBase.h"
#include "data/player/talents/Loadout.h"
#include "data/tables/heroes/DataTower.h"
#include "engine/app/App.h"
#include "engine/app/Scene.h"
#include "engine/base/Random.h"

// Owns a battle for as long as the object lives. The game mode, the random seed, the scene and the
// combat context are shared by the whole program, so the constructor sets what the battle needs
// and the destructor puts the mode back and clears the rest.
class WorldFight {
public:
    using Rules = std::unique_ptr<kelvrax::WorldEffectBase>;  // in place of the world's own
    WorldFight(int world, const std::vector<kelvrax::EnumElement>& elements, Rules rules = {}) {
        LoadGameTables();
        kelvrax::engine::Random::Seed(7);
        // The mode is set before the level is built. The bounds are exclusive: world 100 is still
        // Normal, 101 is Hard, 200 is Hard and 201 is Hell.
        kelvrax::CurrentGameMode = world > 200   ? kelvrax::GameMode::Hell
                                   : world > 100 ? kelvrax::GameMode::Hard
                                                 : kelvrax::GameMode::Normal;
        std::vector<int> team;
        // SlimeOf sees the team so far, so asking for one element twice gives two different
        // slimes.
        for (const kelvrax::EnumElement element : elements) team.push_back(SlimeOf(element, team));
        auto battle = std::make_unique<Level>(world, team);
        // Follow exists only on Level, so this happens before the pointer moves into the base
        // type, and before OnEnter, so that the battle is entered with the rules of the test.
        if (rules) battle->Follow(std::move(rules));
        level = std::move(battle);
        level->OnEnter();
    }
    ~WorldFight() {
        // Members are destroyed in reverse order, which would take player_ away before the level;
        // resetting here ends the battle first.
        level.reset();
        kelvrax::CurrentGameMode = before_;
        kelvrax::engine::Scene::Unload();
        kelvrax::CombatContext::Clear();
    }

    // Plays whole frames, so a rest of time still costs a full one: 0.05 seconds are two frames.
    // It returns early once the battle is over or paused.
    void Pass(float seconds) {
        constexpr float Frame = 1 / 30.0f;
        for (; seconds > 0 && !level->IsGameOver() && !level->Paused(); seconds -= Frame) {
            kelvrax::engine::App::Frame(Frame);
            kelvrax::MasterEntity::Update(kelvrax::engine::Clock::Frame().dt);
            level->Update(kelvrax::engine::Clock::Frame());
            kelvrax::engine::App::FrameEnd();
        }
    }
    kelvrax::EntityTower& Slime(int place = 0) const { return *level->Towers().All().at(place); }
    std::vector<kelvrax::EntityEnemy*> Enemies() const {
        return level->Waves().CurrentWaveEnemyControl().GetAliveEnemies();
    }
    kelvrax::EntityEnemy& Enemy() {
        while (Enemies().empty()) Pass(0.1f);
        return *Enemies().front();
    }
    // Replaces the whole attribute of the striker, which keeps it after the blow.
    static void Strike(kelvrax::CombatEntity& who, kelvrax::CombatEntity& whom, float damage) {
        who.FortressAttribute = {.damage = damage};
        kelvrax::DamageActionEx::Create(&who, &whom, kelvrax::AttackTargetType::PrimaryTarget).ApplyDamage();
    }

    std::unique_ptr<kelvrax::LevelControl> level;

private:
    struct Level final : kelvrax::LevelControl {  // its slimes have learned something
        using LevelControl::LevelControl;
        void Follow(Rules rules) {
            world_ = std::move(rules);
            world_->SetLevel(*this);
        }
        // A const method has to hand out a mutable owner, hence the mutable member.
        kelvrax::BattleOwner& Owner() const override { return learned; }
        struct Learned final : kelvrax::Nobody {
            kelvrax::Loadout LoadoutOf(int slime) const override {
                return {.slimeId = slime, .level = 50, .talents = {{1001, 50}, {1020, 50}}};
            }
            kelvrax::DropRates Rates() const override { return {.gold = 0.05f}; }  // as the guild of a player
        } mutable learned;
    };
    // Takes the lowest id from 101 to 139 that has data, fits the element and isn't in the team
    // yet.
    static int SlimeOf(kelvrax::EnumElement element, const std::vector<int>& others) {
        for (int id = 101; id < 140; ++id) {
            const kelvrax::TowerData* tower = kelvrax::GetData<kelvrax::DataTower>().GetTowerData(id);
            if (tower && tower->ElementMaterialId == static_cast<int>(element) && std::ranges::count(others, id) == 0)
                return id;
        }
        throw std::runtime_error("no slime is left of this element");
    }

    PlayerFile player_;
    // Initialised before the constructor's body runs, so it still holds the mode from before this
    // fight.
    const kelvrax::GameMode before_ = kelvrax::CurrentGameMode;
};
