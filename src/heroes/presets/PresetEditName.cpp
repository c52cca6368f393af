/*
 * Renames one plan of gear: the field opens with the plan's present name, and submitting hands the
 * trimmed text to the manager. PlanType 0 stands for equipment plans and any other value for rune
 * plans, both when reading and when writing.
 */
#include "data/player/equipment/GearPresetsManager.h"
#include "engine/base/TextParts.h"
#include "engine/ui/TextInput.h"
#include "ui/Form.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {
namespace {

using Manager = GearPresetsManager;

// Asks what a plan shall be called.
class PresetEditName final : public Form<MemberGearPlanPresets> {
    UI_NODE(engine::TextInput, Name);

    void OnInit() override { Click(Bind<Button>("_btnSubmit"), &PresetEditName::OnSubmit); }
    void OnOpen() override {
        const int plan = Param().Plan;
        Name.Set(Manager::NameOf(Param().PlanType == 0 ? Manager::GetEquipPreset(plan) : Manager::GetRunePreset(plan)));
    }
    void OnSubmit() {
        const std::string name = std::string(engine::Trimmed(Name.Text()));
        // The text is trimmed first, so blanks alone count as empty.
        if (name.empty()) return ShowTip("Please enter your name");
        const auto rename = Param().PlanType == 0 ? Manager::EditEquipPlanName : Manager::EditRunePlanName;
        // A refused name leaves the dialog open, with the typed text still there to be changed.
        if (!rename(Param().Plan, name))
            return ShowTip("This preset name already exists. Please modify and try again.");
        ShowTip("Changed Successfully!");
        Close();
    }
};
REGISTER_FORM(PresetEditName);

}  // namespace
}  // namespace kelvrax
