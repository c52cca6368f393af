#include "app/scenes/SceneLoading.h"

#include "engine/app/Scene.h"
#include "engine/motion/Waits.h"
#include "framework/LoadingUtil.h"
#include "net/chat/ChatWebSocketHelper.h"

namespace kelvrax {

const SceneData& SceneLoading::Begin(int sceneId) {
    const SceneData* scene = GetData<DataScene>().GetSceneData(sceneId);
    if (!scene) throw std::runtime_error(fmt::format("Can not can scene data id :'{}'.", sceneId));
    if (!engine::Scene::Load(scene->AssetPath)) throw std::runtime_error("There is no scene " + scene->AssetPath);
    return *scene;
}

engine::Task<> SceneLoading::Finish(engine::Procedure&, float patience) {
    co_await engine::Until(engine::Scene::Ready);
    LoadingUtil::Reset();
    while (LoadingUtil::CheckForLoading(engine::Clock::Frame().real, patience)) co_await engine::Frames();
}

void SceneLoading::Enter(const SceneData& scene) {
    ChatWebSocketHelper::OnProcedureEnter(scene.Procedure);
    if (engine::Procedure::Change(scene.Procedure)) return;
    throw std::runtime_error(fmt::format("Can not change state,scene procedure '{}' error, from scene '{}.{}'.",
                                         scene.Procedure, scene.Id, scene.AssetPath));
}

bool SceneLoading::IsHome(const SceneData& scene) {
    return scene.Procedure == "ProcedureHome" || scene.Procedure == "ProcedureHardModeHome" ||
           scene.Procedure == "ProcedureHellModeHome";
}

}  // namespace kelvrax
