// What players can set about their equipment.
#include "data/player/Value.h"
#include "framework/events/BattleEvents.h"
#include "ui/Form.h"

namespace kelvrax {
namespace {

class EquipSetting final : public Form<> {
    UI_NODE(Node, autoRuneOnBg);
    UI_NODE(Node, autoRuneOffBg);

    static constexpr const char* AutoRune = "set.rune.equip.auto";

    void OnInit() override {
        Click(Bind<Button>("btnAutoRuneSwitch"), [this] {
            KeyValueDataManager::SetData(AutoRune, !IsOn());
            UpdateItems();
        });
    }
    void OnOpen() override { UpdateItems(); }
    void OnCloseClick() override {
        Fire(ResumeEventArgs{});
        Close();
    }
    static bool IsOn() {
        bool on = false;
        if (KeyValueDataManager::TryGetData(AutoRune, on)) return on;
        KeyValueDataManager::SetData(AutoRune, true);
        return true;
    }
    void UpdateItems() {
        autoRuneOnBg.SetActive(IsOn());
        autoRuneOffBg.SetActive(!IsOn());
    }
};
REGISTER_FORM(EquipSetting);

}  // namespace
}  // namespace kelvrax
