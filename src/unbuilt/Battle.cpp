#include "battle/LevelControl.h"
#include "data/player/MemberInfoUtil.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "framework/ConfigComponent.h"
#include "framework/events/BattleEvents.h"
#include "framework/events/NavigationEvents.h"
#include "ui/CATransition.h"
#include "ui/Form.h"
#include "ui/OpenUIForm.h"
#include "ui/params/BattleParams.h"

namespace kelvrax {
namespace {

// In place of a battle's results, and of the question whether to leave: all that they do is lead home, or go on.
class BattleEnd final : public Form<std::optional<UIGameOverFormOpenParam>> {
    void OnInit() override {
        for (const char* id : {"btnHome", "btnConfirm"})
            if (auto* home = Find<Button>(id)) Click(*home, &BattleEnd::GoHome);
        if (auto* stay = Find<Button>("btnCancel")) Click(*stay, [this] { Close(); });
    }
    void GoHome() {
        MemberDataManager::SetGameGuideCompleted();  // who has been at home starts there
        CATransition::Show([world = Param() ? Param()->WorldId : 0] {
            Fire(ChangeSceneEventArgs{.SceneId = ConfigComponent::GetInt(MemberInfoUtil::GetGameModeHomeScene()),
                                      .CurrentWorldId = world});
        });
    }
};
REGISTER_FORM(BattleEnd, "GameOver", "GameOverSuccess", "MultiModeGameOver", "MultiModeGameOverSuccess", "BackToHome");

}  // namespace

std::unique_ptr<LevelControl> LevelControl::Create(int worldId, const std::vector<int>& fightTowerIds) {
    return std::make_unique<LevelControl>(worldId, fightTowerIds);
}

}  // namespace kelvrax
