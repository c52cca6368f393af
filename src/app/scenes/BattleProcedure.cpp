#include "app/scenes/BattleProcedure.h"

#include "battle/combat/CombatContext.h"
#include "battle/combat/MasterEntity.h"
#include "data/tables/assets/DataScene.h"
#include "framework/events/BattleEvents.h"
#include "net/archive/BuiltinDataComponent.h"
#include "ui/CATransition.h"
#include "ui/SoundExtension.h"

namespace kelvrax {

void BattleProcedure::OnEnter() {
    SceneProcedure::OnEnter();
    const ProcedureData& data = ProcedureData::Get();
    level_ = MakeLevel(*GetData<DataScene>().GetSceneData(data.NextSceneId), data);
    On<PauseEventArgs>([this](const PauseEventArgs&) { level_->Pause(); });
    On<ResumeEventArgs>([this](const ResumeEventArgs&) { level_->Resume(); });
    level_->OnEnter();
    BuiltinDataComponent::Instance().PauseSaveGameData();
    CATransition::Hide();
}

std::unique_ptr<LevelControl> BattleProcedure::MakeLevel(const SceneData& scene, const ProcedureData& data) {
    return LevelControl::Create(scene.WorldId, data.FightTowerIdList);
}

void BattleProcedure::OnUpdate(engine::FrameTime frame) {
    if (!Leaving() && level_) {
        MasterEntity::Update(frame.dt);
        level_->Update(frame);
    }
    SceneProcedure::OnUpdate(frame);
}

void BattleProcedure::OnLeave() {
    SoundExtension::StopMusic();
    engine::Clock::SetSpeed(1);
    level_.reset();
    CombatContext::Clear();
    BuiltinDataComponent::Instance().RenewSaveGameData();
}

}  // namespace kelvrax
