#include "app/scenes/ProcedureArena.h"

#include "battle/IProcedureSceneBase.h"
#include "battle/combat/CombatContext.h"
#include "battle/combat/MasterEntity.h"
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

// The battle alone: no sign-in, no server. It has a player's file of its own, which nobody plays with.
class ProcedureArena final : public engine::Procedure, public IProcedureSceneBase {
public:
    GameMode GetGameMode() const override { return Asked().Mode(); }
    LevelControl* GetLevelControl() const override { return arena_.get(); }

private:
    void OnEnter() override {
        DataComponent::Start();
        DataComponent::PreLoadBaseData();
        DataComponent::LoadBaseData();
        DataComponent::PreLoadFunctionData();
        DataComponent::LoadFunctionData();
        SoundExtension::AddGroups();
        DBComponent::Init("arena");
        CurrentGameMode = GetGameMode();
        if (Asked().stars > 0) GetData<DataTower>().InitServerType(2);  // where stars evolve skills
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

}  // namespace

void EnterArena(Trial trial) {
    Asked() = std::move(trial);
    engine::Procedure::Change("ProcedureArena");
}

}  // namespace kelvrax
