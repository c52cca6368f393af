// Asks who leaves a battle without any gold whether to leave. The battle stands still meanwhile.
#include "battle/LevelControl.h"
#include "battle/results/ResultForm.h"
#include "battle/results/ResultReport.h"
#include "ui/params/BattleParams.h"

namespace kelvrax {
namespace {

// The level may be gone while the form is open, so each use of it asks first.
class BackToHome final : public Form<UIGameOverFormOpenParam> {
    UI_NODE(Button, btnCancel);
    UI_NODE(Button, btnConfirm);

    void OnInit() override {
        Click(btnCancel, &BackToHome::OnCloseClick);
        Click(btnConfirm, &BackToHome::Leave);
    }
    void OnOpen() override {
        if (LevelControl* level = Param().levelControl.Get()) level->Pause();
    }
    void OnCloseClick() override {
        if (LevelControl* level = Param().levelControl.Get()) level->Resume();
        Close();
    }
    // Unlike OnCloseClick this doesn't resume the level, which stays paused on the way home.
    void Leave() {
        // A copy, because WorldId and UnLock are still read after Close.
        const UIGameOverFormOpenParam battle = Param();
        if (battle.levelControl) {
            battle.levelControl->Report().End("leave");
            // Only more than the best is a record: 12 waves against a best of 12 are none.
            TellResult(*battle.levelControl,
                       {.result = "leave", .wave = battle.StarCount, .isRecord = battle.StarCount > battle.BestId});
        }
        Close();
        LeaveForHome(battle.WorldId, !battle.UnLock);
    }
};
REGISTER_FORM(BackToHome);

}  // namespace
}  // namespace kelvrax
