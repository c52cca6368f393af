#include "app/scenes/ProcedureArena.h"

#include "app/scenes/TrialDuel.h"
#include "battle/IProcedureSceneBase.h"
#include "battle/combat/CombatContext.h"
#include "battle/combat/MasterEntity.h"
#include "data/player/GameInfo.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/tables/DataComponent.h"
#include "data/tables/heroes/DataTower.h"
#include "data/tables/worlds/DataGameWorld.h"
#include "engine/app/Procedure.h"
#include "engine/app/Scene.h"
#include "framework/events/BattleEvents.h"
#include "framework/storage/DBComponent.h"
#include "ui/OpenUIForm.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

Trial& Asked() {
    static Trial trial;
    return trial;
}
Trial& AskedRival() {
    static Trial trial;
    return trial;
}

void BeginTrial(GameMode mode) {
    DataComponent::Start();
    DataComponent::PreLoadBaseData();
    DataComponent::LoadBaseData();
    DataComponent::PreLoadFunctionData();
    DataComponent::LoadFunctionData();
    SoundExtension::AddGroups();
    DBComponent::Init("arena");
    CurrentGameMode = mode;
    if (Asked().stars > 0) GetData<DataTower>().InitServerType(2);  // where stars evolve skills
}

class ProcedureArena final : public engine::Procedure, public IProcedureSceneBase {
public:
    GameMode GetGameMode() const override { return Asked().Mode(); }
    LevelControl* GetLevelControl() const override { return arena_.get(); }

private:
    void OnEnter() override {
        BeginTrial(GetGameMode());
        const int world = Asked().world % 100;
        engine::Scene::Load(world == 0 ? "scene/Battle bg.arena" : fmt::format("scene/Battle bg.w{:02}", world));
        arena_ = std::make_unique<Arena>(Asked());
        Arena& arena = *arena_;
        arena.On<PauseEventArgs>([&arena](const PauseEventArgs&) { arena.Pause(); });
        arena.On<ResumeEventArgs>([&arena](const ResumeEventArgs&) { arena.Resume(); });
        arena.OnEnter();
        if (world == 0) return;
        MemberDataManager::SetGameGuideCompleted();
        OpenUIForm(EnumUIForm::GameSceneView, engine::Ref<LevelControl>(*arena_));
    }
    void OnUpdate(engine::FrameTime frame) override {
        MasterEntity::Update(frame.dt);
        arena_->Update(frame);
    }
    void OnLeave() override {
        arena_.reset();
        CombatContext::Clear();
        DBComponent::Close();
    }

    std::unique_ptr<Arena> arena_;
};
REGISTER_PROCEDURE(ProcedureArena);

// They fight again and again.
class ProcedureDuel final : public engine::Procedure, public IProcedureSceneBase {
public:
    GameMode GetGameMode() const override { return TrialDuel::ModeOf(Asked()); }
    LevelControl* GetLevelControl() const override { return duel_ ? &duel_->Attacker() : nullptr; }

private:
    static constexpr float UntilNext = 3;

    void OnEnter() override {
        BeginTrial(GetGameMode());
        GameInfo::Change([](GameInfoDto& game) { game.SwitchSkillSlime = true; });
        Begin();
    }
    void Begin() {
        if (auto* view = duel_ ? GetUIForm(duel_->GetForms().screen) : nullptr) view->Close("");
        duel_.reset();
        CombatContext::Clear();
        engine::Scene::Load("scene/ArenaBattle bg.duel");
        duel_ =
            std::make_unique<TrialDuel>(Asked(), AskedRival(), TrialDuelConfig(Asked(), AskedRival()), GetGameMode());
        duel_->OnEnter();
        for (const EnumUIForm form : {duel_->GetForms().screen, duel_->GetForms().start})
            OpenUIForm(form, engine::Ref<Duel>(*duel_));
        since_ = 0;
    }
    void OnUpdate(engine::FrameTime frame) override {
        MasterEntity::Update(frame.dt);
        duel_->Update(frame);
        if (duel_->IsGameOver() && (since_ += frame.real) > UntilNext) Begin();
    }
    void OnLeave() override {
        duel_.reset();
        CombatContext::Clear();
        DBComponent::Close();
    }

    std::unique_ptr<TrialDuel> duel_;
    float since_ = 0;  // the end
};
REGISTER_PROCEDURE(ProcedureDuel);

}  // namespace

void EnterArena(Trial trial) {
    Asked() = std::move(trial);
    engine::Procedure::Change("ProcedureArena");
}
void EnterDuel(Trial attacker, Trial defender) {
    Asked() = std::move(attacker);
    AskedRival() = std::move(defender);
    engine::Procedure::Change("ProcedureDuel");
}

}  // namespace kelvrax
