#include "app/scenes/ProcedureLoadingScene.h"

#include "app/scenes/SceneLoading.h"
#include "data/player/MemberInfoUtil.h"
#include "engine/app/Stage.h"
#include "engine/app/UIForm.h"
#include "engine/base/Log.h"
#include "framework/ConfigComponent.h"
#include "framework/ProcedureData.h"
#include "store/AutoBattleCardController.h"
#include "ui/CATransition.h"
#include "ui/dialogs/Confirm.h"

namespace kelvrax {

REGISTER_PROCEDURE(ProcedureLoadingScene);

void ProcedureLoadingScene::OnEnter() {
    engine::UIForms::CloseAll();
    engine::Stage::Items().HideAll();
    Run(Load());
}

// A scene that can't be entered leads home instead: the cover would stay for ever.
engine::Task<> ProcedureLoadingScene::Load() {
    int& next = ProcedureData::Get().NextSceneId;
    const int home = ConfigComponent::GetInt(MemberInfoUtil::GetGameModeHomeScene());
    for (;;) {
        try {
            const SceneData& scene = SceneLoading::Begin(next);
            if (SceneLoading::IsHome(scene)) co_await AutoBattleCardController::RequestSubscribePurchases();
            co_await SceneLoading::Finish(*this, 5);
            SceneLoading::Enter(scene);
            co_return;
        } catch (const std::exception& error) {
            engine::Log::Exception("The scene can't be entered", error);
            if (next == home) co_return void(Run(OfferRetry()));
            next = home;
        }
    }
}

engine::Task<> ProcedureLoadingScene::OfferRetry() {
    CATransition::ForceHide();
    co_await AskToRetry("Please check your network and retry.");
    Change("ProcedureLoadingScene");
}

}  // namespace kelvrax
