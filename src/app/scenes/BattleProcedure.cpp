#include "app/scenes/BattleProcedure.h"

#include "battle/combat/CombatContext.h"
#include "battle/combat/MasterEntity.h"
#include "battle/level/ChapterControl.h"
#include "battle/modes/ModeLevel.h"
#include "battle/results/AutoBattle.h"
#include "battle/screens/GameSceneView.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/tables/assets/DataScene.h"
#include "engine/app/Stage.h"
#include "engine/base/Log.h"
#include "framework/events/BattleEvents.h"
#include "framework/storage/StoreNowOrLater.h"
#include "net/archive/BuiltinDataComponent.h"
#include "net/chat/ChatWebSocketHelper.h"
#include "store/AutoBattleCardController.h"
#include "ui/CATransition.h"
#include "ui/OpenUIForm.h"
#include "ui/SoundExtension.h"
#include "ui/params/BattleParams.h"

namespace kelvrax {

// A battle that can't begin leads home: there would be nothing to see, and no way out.
void BattleProcedure::OnEnter() {
    SceneProcedure::OnEnter();
    CurrentGameMode = mode_;
    // The player turns it on, and it lasts as long as they stay.
    StoreNowOrLater([] { AutoBattleCardController::SetAutoBattle(false); });
    BuiltinDataComponent::Instance().PauseSaveGameData();
    try {
        Begin();
        CATransition::Hide();
    } catch (const std::exception& error) {
        engine::Log::Exception("LevelControl.OneEnter Exception", error);
        End();
        GoHome();
    }
}

void BattleProcedure::Begin() {
    const ProcedureData& data = ProcedureData::Get();
    level_ = MakeLevel(*GetData<DataScene>().GetSceneData(data.NextSceneId), data);
    LevelControl& level = *level_;  // whoever listens for it goes with it
    level.On<PauseEventArgs>([&level](const PauseEventArgs&) { level.Pause(); });
    level.On<ResumeEventArgs>([&level](const ResumeEventArgs&) { level.Resume(); });
    level.On<GameoverEventArgs>([this, &level](const GameoverEventArgs&) { OnGameOver(level); });
    level.On<AutoPlayEventArgs>([this](const AutoPlayEventArgs&) { again_ = true; });
    level.On<ShowEntityInLevelEventArgs>([&level](const ShowEntityInLevelEventArgs& wanted) {
        const engine::ViewType& type = wanted.Type ? *wanted.Type : engine::ViewType::Of<engine::View>();
        engine::View* shown = level.ShowEntity(wanted.EntityId, type, wanted.entityData);
        if (shown && wanted.ShowSuccess) wanted.ShowSuccess(*shown);
    });
    level.On<HideEntityInLevelEventArgs>([](const HideEntityInLevelEventArgs& unwanted) {
        const auto& shown = engine::Stage::Entities().Shown();
        const auto view = std::ranges::find(shown, unwanted.EntityId, &engine::View::Id);
        if (view != shown.end()) (*view)->Hide();
    });
    level.OnEnter();
    OpenUIForm(level.Screen(), engine::Ref<LevelControl>(level));
    constexpr int OverTalentTabs = 78;
    if (dynamic_cast<ChapterControl*>(&level) && MemberDataManager::IsUnlocked("WorldChat"))
        OpenUIForm(EnumUIForm::HomeWorldChatView, OverTalentTabs);
}

std::unique_ptr<LevelControl> BattleProcedure::MakeLevel(const SceneData& scene, const ProcedureData& data) {
    if (auto level = MakeModeLevel(mode_, data)) return level;
    return std::make_unique<ChapterControl>(scene.WorldId, data.FightTowerIdList);
}

void BattleProcedure::OnGameOver(LevelControl& level) {
    level.Leave();
}

// The same world with the same team, as a new battle: nothing is left over from the last one but the screen and the
// chat, which stay open as the player has left them.
void BattleProcedure::BeginAgain() {
    again_ = false;
    level_.reset();
    CombatContext::Clear();
    BuiltinDataComponent::Instance().PauseSaveGameData();
    Begin();  // opens neither anew
    if (auto* screen = GetUIForm<GameSceneView>(EnumUIForm::GameSceneView)) screen->GoOnWith(*level_);
    ChatWebSocketHelper::RefreshWebSocketConnection();  // after many attempts it waits for somebody to ask
    level_->Tell(GameStateUpdateEventArgs{"Fighting", 0});
}

void BattleProcedure::Fight(engine::FrameTime frame) {
    if (again_) BeginAgain();
    if (!level_) return;
    MasterEntity::Update(frame.dt);
    level_->Update(frame);
}
void BattleProcedure::OnUpdate(engine::FrameTime frame) {
    // Keys open the accounts and "Quit the game?" anywhere. Only a frame without time stops the shots in the air, too.
    const bool waits = HasUIForm(EnumUIForm::AccountPanel) || HasUIForm(EnumUIForm::SeetingTips);
    if (!Leaving()) Fight(waits ? engine::FrameTime{} : frame);
    SceneProcedure::OnUpdate(frame);
}

void BattleProcedure::OnLeave() {
    SoundExtension::StopMusic();
    engine::Clock::SetSpeed(1);
    End();
    CombatContext::Clear();
    BuiltinDataComponent::Instance().RenewSaveGameData();
}

}  // namespace kelvrax
