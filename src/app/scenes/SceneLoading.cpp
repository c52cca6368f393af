#include "app/scenes/SceneLoading.h"

#include "data/player/Worlds.h"
#include "data/tables/worlds/DataGameWorld.h"
#include "engine/app/Scene.h"
#include "engine/motion/Waits.h"
#include "framework/LoadingUtil.h"
#include "framework/ProcedureData.h"
#include "home/worlds/HomeWorldSelect.h"
#include "net/chat/ChatWebSocketHelper.h"

namespace kelvrax {
namespace {

// A home stands in the land of the chapter that it is going to show.
std::string PlaceOf(const SceneData& scene) {
    if (!SceneLoading::IsHome(scene)) return scene.AssetPath;
    const GameMode mode = scene.Procedure == "ProcedureHardModeHome"   ? GameMode::Hard
                          : scene.Procedure == "ProcedureHellModeHome" ? GameMode::Hell
                                                                       : GameMode::Normal;
    const GameWorldDto* furthest = MemberDataManager::GetUnlockMaxWorld();
    const auto& reached = ProcedureData::Get().Reached(mode);
    const auto* world = GetData<DataGameWorld>().getGameWorldData(reached    ? reached->CurrentWorldId
                                                                  : furthest ? furthest->WorldId
                                                                             : 1);
    const std::string place = scene.AssetPath.substr(0, scene.AssetPath.find(' ') + 1);
    return place + HomeWorldSelect::LandOf(world ? world->Row.RealWorldId : 1);
}

}  // namespace

const SceneData& SceneLoading::Begin(int sceneId) {
    const SceneData* scene = GetData<DataScene>().GetSceneData(sceneId);
    if (!scene) throw std::runtime_error(fmt::format("Can not can scene data id :'{}'.", sceneId));
    if (!engine::Scene::Load(PlaceOf(*scene))) throw std::runtime_error("There is no scene " + scene->AssetPath);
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
