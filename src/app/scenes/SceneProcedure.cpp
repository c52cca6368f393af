#include "app/scenes/SceneProcedure.h"

namespace kelvrax {

void SceneProcedure::OnEnter() {
    leaving_ = false;
    On<ChangeSceneEventArgs>([this](const ChangeSceneEventArgs& to) {
        ProcedureData& data = ProcedureData::Get();
        data.NextSceneId = to.SceneId;
        data.LastSceneName = CurrentName();
        if (!to.FightTowerIdList.empty()) data.FightTowerIdList = to.FightTowerIdList;
        HandOver(to, data);
        leaving_ = true;
    });
}

void SceneProcedure::OnUpdate(engine::FrameTime) {
    if (leaving_) Change("ProcedureLoadingScene");
}

}  // namespace kelvrax
