// The small windows around elemental evolution: a plan's name, a plan that can't be paid, another talent for gems, and
// the shards that a reset returns.
#include "data/player/rewards/RewardUtil.h"
#include "engine/base/TextParts.h"
#include "engine/ui/TextInput.h"
#include "town/elements/ElementForms.h"
#include "ui/Form.h"
#include "ui/dialogs/UITip.h"
#include "ui/params/HeroParams.h"

namespace kelvrax {
namespace {

// Starts with the plan's present name and checks a new one on submit. A refused name leaves the
// window open with a tip, so the player can go on typing.
class EditPlanName final : public Form<EditPlanNameData> {
    UI_NODE(engine::TextInput, Name);

    void OnInit() override { Click(Bind<Button>("btnSubmit"), &EditPlanName::OnSubmit); }
    void OnOpen() override { Name.Set(Param().PresetGroupDto.preSetName); }
    void OnSubmit() {
        // Works on a copy, so the window's parameter keeps the old name to compare with.
        SlimeTownElementalsPresetGroupDto plan = Param().PresetGroupDto;
        const std::string name(engine::Trimmed(Name.Text()));
        if (name.empty()) return ShowTip("Please enter your plan name");
        // Has to come before the search for duplicates, where the plan's own entry would count as
        // one.
        if (name == plan.preSetName) return Close();
        const auto plans = ElementalEvolutionController::GetPresetGroupListByMaterialId(plan.materialId);
        if (std::ranges::count(plans, name, &SlimeTownElementalsPresetGroupDto::preSetName) > 0)
            return ShowTip("This preset name already exists. Please modify and try again.");
        plan.preSetName = name;
        ElementalEvolutionController::ChangePlanName(plan);
        // The callback is optional: the page's rename button passes none.
        if (Param().OnEditConfirmed) Param().OnEditConfirmed();
        ShowTip("Changed Successfully!");
        Close();
    }
};
REGISTER_FORM(EditPlanName);

class InsufficientMaterials final : public Form<> {
    void OnInit() override {
        for (const char* id : {"btnCancel", "btnConfirm"}) Click(Bind<Button>(id), [this] { Close(); });
    }
};
REGISTER_FORM(InsufficientMaterials);

class ReplaceSkill final : public Form<ElementalSkillRefreshData> {
    UI_NODE(Label, txtPrice);

    // Asked when the window opens, for the colour, and again at the tap, since the balance may
    // have changed between them.
    bool Covers() const { return Wallet::Covers(EnumMaterial::gem, Param().needDiamond); }
    void OnInit() override {
        Click(Bind<Button>("btnCancel"), [this] { Close(); });
        Click(Bind<Button>("btnPrice"), [this] {
            if (!Covers()) return ShowTip("Not Enough Gems");
            // Copied before Close, so the call doesn't depend on the parameter of a window that is
            // already closed.
            const auto sure = Param().actionSure;
            Close();
            if (sure) sure();
        });
    }
    void OnOpen() override {
        // With a price of 50 and too few gems the label gets "<color=red>50</color>", otherwise a
        // plain "50".
        txtPrice.SetText(fmt::format(fmt::runtime(Covers() ? "{}" : "<color=red>{}</color>"), Param().needDiamond));
    }
};
REGISTER_FORM(ReplaceSkill);

class ElementalEvolutionReset final : public Form<OpenElementalEvolutionResetParam> {
    UI_NODE(List<RewardsDto>, rewardList);

    void OnInit() override {
        Click(Bind<Button>("btnCancel"), [this] { Close(); });
        Click(Bind<Button>("btnConfirm"), [this] {
            // As in ReplaceSkill, the action is taken out first and runs after the window is
            // closed.
            const auto reset = Param().ReSetAction;
            Close();
            if (reset) reset();
        });
    }
    // Only shows what would come back; nothing is reset until btnConfirm runs the action.
    void OnOpen() override { rewardList.Show(ElementalEvolutionController::ReturnedByReset(Param().MaterialId)); }
};
REGISTER_FORM(ElementalEvolutionReset);

}  // namespace
}  // namespace kelvrax
