// The pause of battles that have a clock: it waits, and so does everybody.
#include "framework/events/BattleEvents.h"
#include "ui/SettingsForm.h"

namespace kelvrax {
namespace {

class BossSetting final : public SettingsForm {
    UI_NODE(Button, btnLeave);
    UI_NODE(Button, btnResume);

    void OnInit() override {
        SettingsForm::OnInit();
        Click(btnResume, &BossSetting::OnCloseClick);
        Click(btnLeave, [this] {
            Fire(GameoverEventArgs{});
            Close();
        });
    }
    void OnOpen() override {
        SettingsForm::OnOpen();
        Fire(PauseEventArgs{});
    }
    void OnCloseClick() override {
        Fire(ResumeEventArgs{});
        Close();
    }
};
REGISTER_FORM(BossSetting);

}  // namespace
}  // namespace kelvrax
