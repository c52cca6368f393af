// A battle in a chapter that is stepped from outside, from a seed of its own: the same seed and the same steps are the
// same battle.
#pragma once

#include "app/scenes/BattleProcedure.h"
#include "battle/combat/CombatContext.h"
#include "battle/controls/TowerControl.h"
#include "battle/level/ChapterControl.h"
#include "battle/waves/WorldWaveControl.h"
#include "data/tables/worlds/DataGameWorld.h"
#include "engine/app/Scene.h"
#include "engine/app/Stage.h"
#include "engine/app/UIForm.h"
#include "engine/base/Random.h"
#include "tools/chapters/GameWithoutWindow.h"

namespace kelvrax {

template <GameMode Mode>
class SeededBattle final : public BattleProcedure {
public:
    SeededBattle() : BattleProcedure(Mode) {}
    static inline std::uint64_t seed = 1;

private:
    std::unique_ptr<LevelControl> MakeLevel(const SceneData& scene, const ProcedureData& data) override {
        engine::Random::Seed(seed);
        return BattleProcedure::MakeLevel(scene, data);
    }
};
using SeededNormal = SeededBattle<GameMode::Normal>;
using SeededHard = SeededBattle<GameMode::Hard>;
using SeededHell = SeededBattle<GameMode::Hell>;
REGISTER_PROCEDURE(SeededNormal);
REGISTER_PROCEDURE(SeededHard);
REGISTER_PROCEDURE(SeededHell);

class Chapter {
public:
    Chapter(int world, const std::vector<int>& team, std::uint64_t seed) {
        const GameWorldData* row = GetData<DataGameWorld>().getGameWorldData(world);
        if (!row) throw std::runtime_error("There is no world " + std::to_string(world));
        Leave();
        engine::Scene::Load(row->Scene->AssetPath);
        ProcedureData::Get().NextSceneId = row->SceneId;
        ProcedureData::Get().FightTowerIdList = team;
        SeededNormal::seed = SeededHard::seed = SeededHell::seed = seed;
        engine::Procedure::Change("Seeded" + row->Row.GameMode);
        if (!Level()) throw std::runtime_error("The battle doesn't begin");
        for (EntityTower* tower : Level()->Towers().All())
            tower->Combat().ListenActionPoint(ActionPointType::PostReceiveDamage, [this](auto, CombatAction* hit) {
                if (hit && hit->Creator) NoteBlow(*hit->Creator);
            });
    }
    ~Chapter() { Leave(); }

    static ChapterControl* Level() {
        const auto* scene = engine::Procedure::CurrentAs<IProcedureSceneBase>();
        return scene ? dynamic_cast<ChapterControl*>(scene->GetLevelControl()) : nullptr;
    }
    const std::string& LastBlow() const { return lastBlow_; }

    static void Leave() {
        engine::UIForms::CloseAll();
        engine::Stage::Items().HideAll();
        engine::Procedure::Leave();
        for (int i = 0; i < 3; ++i) GameWithoutWindow::Step();  // what was hidden goes
    }

private:
    void NoteBlow(const CombatEntity& by) {
        if (!Level()->Waves().HasWave()) return;
        for (const EntityEnemy* enemy : Level()->Waves().CurrentWaveEnemyControl().Enemies())
            if (enemy->Actor() == &by) lastBlow_ = enemy->Data().NameId;
    }
    std::string lastBlow_;
};

// What a battle must not leave behind
struct Remains {
    std::size_t views, nodes, fighters;
    static Remains Count() {
        return {engine::Stage::Entities().Shown().size(), Nodes(engine::App::Tree().World()),
                CombatContext::Fighters().size()};
    }
    bool operator==(const Remains&) const = default;

private:
    static std::size_t Nodes(const engine::Node& node) {
        std::size_t nodes = 1;
        for (std::size_t i = 0; i < node.ChildCount(); ++i) nodes += Nodes(node.Child(i));
        return nodes;
    }
};

}  // namespace kelvrax
