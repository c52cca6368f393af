/*
 * Picks the next scene and begins loading it, runs the registered start steps on the player's file
 * meanwhile, and enters the scene when both are done. IsInitPlayerDataComplete is true only after
 * the steps have run, and OnLeave goes by it.
 */
#include "app/start/ProcedureInitPlayerData.h"

#include "app/scenes/SceneLoading.h"
#include "app/start/StartReport.h"
#include "data/player/MemberInfoUtil.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/player/unlocks/RestrictedModuleReleaseController.h"
#include "framework/ConfigComponent.h"
#include "framework/PlayerWork.h"
#include "framework/ProcedureData.h"
#include "framework/StartStep.h"
#include "framework/events/LoginEvents.h"
#include "net/RemoteConfiguration.h"
#include "net/archive/BuiltinDataComponent.h"

namespace kelvrax {

REGISTER_PROCEDURE(ProcedureInitPlayerData);

Task<> ProcedureInitPlayerData::Work() {
    CheckNextScene();
    const SceneData& scene = SceneLoading::Begin(ProcedureData::Get().NextSceneId);
    MemberDataManager::IsInitPlayerDataComplete = false;
    co_await RestrictedModuleReleaseController::Init();
    co_await RemoteConfiguration::Instance().fetched;
    // A copy, taken before the steps run: the one that counts the days of playing overwrites this
    // date with today's, and the event needs the earlier one.
    const std::string lastPlayed = MemberInfo::Get().NewMemberLoginCountDate;
    // The steps fill the bar from 0.6 to 0.9; half of them done gives 0.75.
    const std::function<void(float)> tell = [](float done) { Loading().SetProgress(0.6f + 0.3f * done); };
    co_await StartStep::RunAll(*this, tell);
    Fire(SyncPlayerInfo{1, lastPlayed});
    MemberDataManager::IsInitPlayerDataComplete = true;
    PlayerWork::Start();
    co_await SceneLoading::Finish(*this, 10);
    Loading().SetProgress(1);
    while (Loading().IsBeingRead()) co_await engine::Frames();
    if (!SceneLoading::IsHome(scene)) co_await Loading().LoadAndPlayVideo();
    co_await engine::Frames();
    SceneLoading::Enter(scene);
}

// A new player begins in the first battle.
void ProcedureInitPlayerData::CheckNextScene() {
    // Everything left from an earlier run is reset first, so the fields below must be set after
    // it.
    ProcedureData& data = ProcedureData::Get();
    data = {};
    const bool isNew = !MemberDataManager::IsGameGuideCompleted();
    data.NextSceneId = ConfigComponent::GetInt(isNew ? "Scene.world1" : MemberInfoUtil::GetGameModeHomeScene());
    if (isNew) data.FightTowerIdList = {101};
    data.LastSceneName = "ProcedureLogin";
}

void ProcedureInitPlayerData::OnLeave() {
    StartProcedure::OnLeave();
    StartReport::Store();
    Loading().Close();
    // If the steps broke off, the flag is still false and the saved data isn't renewed from a
    // half-prepared player.
    if (MemberDataManager::IsInitPlayerDataComplete) BuiltinDataComponent::Instance().RenewSaveGameData();
    Fire(SyncPlayerInfo{2});
}

}  // namespace kelvrax
