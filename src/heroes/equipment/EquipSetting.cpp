// What players can set about their equipment.
#include "data/player/Value.h"
#include "framework/events/BattleEvents.h"
#include "ui/Form.h"

namespace kelvrax {
namespace {

class EquipSetting final : public Form<> {
    UI_NODE(Node, autoRuneOnBg);
    UI_NODE(Node, autoRuneOffBg);

    static constexpr Value<bool> AutoRune{"set.rune.equip.auto"};

    void OnInit() override {
        ClickOnce(Bind<Button>("btnAutoRuneSwitch"), [this] {
            // Has to be stored before UpdateItems, which reads the stored value back to choose the
            // background.
            AutoRune.Set(!IsOn());
            UpdateItems();
        });
    }
    void OnOpen() override { UpdateItems(); }
    void OnCloseClick() override {
        Fire(ResumeEventArgs{});
        Close();
    }
    // A player who never touched the switch has nothing stored and counts as on, so the first tap
    // stores false.
    static bool IsOn() { return AutoRune.Find().value_or(true); }
    void UpdateItems() {
        autoRuneOnBg.SetActive(IsOn());
        autoRuneOffBg.SetActive(!IsOn());
    }
};
REGISTER_FORM(EquipSetting);

}  // namespace
}  // namespace kelvrax
