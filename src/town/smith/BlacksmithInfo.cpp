// The blacksmith's page: the forge, and the bench on which equipment is taken apart.
#include "data/player/equipment/EquipForgeController.h"
#include "framework/events/HeroEvents.h"
#include "heroes/equipment/BlacksmithNavigationController.h"
#include "town/smith/BlacksmithDismantleForm.h"
#include "town/smith/BlacksmithForgeForm.h"
#include "ui/Form.h"

namespace kelvrax {
namespace {

// Holds both forms and shows one at a time. The pack and experience events reach the forms through
// this page, whichever of them is in view.
class BlacksmithInfo final : public Form<> {
    UI_NODE(Button, btnSwitchToForge);
    UI_NODE(Button, btnSwitchToDismantle);
    UI_NODE(BlacksmithForgeForm, forgeForm);
    UI_NODE(BlacksmithDismantleForm, dismantleForm);
    UI_NODE(Button, ruleBtn);
    UI_NODE(Node, ruleNode);
    // This node and forgeGraphic are switched by BlacksmithForgeForm::Forge, which finds them by
    // id; renaming them here needs the same change there.
    UI_NODE(Node, frozenMask);
    UI_NODE(Node, forgeGraphic);

    void OnInit() override {
        Click(btnSwitchToForge, [this] { SwitchToForge(true); });
        Click(btnSwitchToDismantle, [this] { SwitchToForge(false); });
        Click(ruleBtn, [this] { ruleNode.SetActive(true); });
        for (const char* away : {"ruleNode", "ruleNodeCloseBtn"})
            Click(Bind<Button>(away), [this] { ruleNode.SetActive(false); });
    }
    void OnOpen() override {
        for (Node* node : {&ruleNode, &frozenMask, &forgeGraphic}) node->SetActive(false);
        dismantleForm.Start();
        SwitchToForge(true);
        // SwitchToForge has just refreshed the forge with its old part and count; this call sets
        // them back to WUQI and 1 for a new visit.
        forgeForm.Refresh4Reopen(true);
        // False, so that experience gained in the middle of a visit doesn't undo the player's
        // choice of part.
        On<EquipForgeExpChangeEventArgs>([this](const auto&) { forgeForm.Refresh4Reopen(false); });
        On<RefreshPackEventArgs>([this](const auto&) { dismantleForm.RefreshItemList(); });
    }
    void OnCloseClick() override {
        // The navigation controller is asked first; the page closes itself only if HandleReturn
        // answers false.
        if (!BlacksmithNavigationController::Instance().HandleReturn()) Close();
    }
    void SwitchToForge(bool toForge) {
        // Each side has two nodes, its form and a companion, which must change together.
        for (const auto& [id, shown] : {std::pair("forgeForm", toForge),
                                        {"forgeNodes0", toForge},
                                        {"dismantleForm", !toForge},
                                        {"dismantleNodes0", !toForge}})
            Bind<Node>(id).SetActive(shown);
        // The form coming into view is refreshed on every switch, as its stock or list may have
        // changed meanwhile.
        if (toForge)
            forgeForm.Refresh4Reopen(false);
        else
            dismantleForm.RefreshItemList();
    }
};
REGISTER_FORM(BlacksmithInfo);

}  // namespace
}  // namespace kelvrax
