/*
 * Lists the player's plans of equipment and of runes, both with the same item view. An item uses
 * the kind and number of its plan to ask GearPresetsManager for the current state, and sends
 * wearing and importing there too. Changes come back as events, on which the item with that number
 * redraws itself. The form just fills the two lists and opens on the equipment tab.
 */
#include "data/player/equipment/InscriptionDataManager.h"
#include "engine/ui/PageTab.h"
#include "heroes/presets/GearPlaces.h"
#include "ui/Form.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/Confirm.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {
namespace {

using Manager = GearPresetsManager;
using Plan = MemberGearPlanPresets;

// A plan of equipment or of runes: what it holds, its name, and whether it is worn.
class GearPlanItem final : public ItemView<Plan> {
    UI_NODE(Label, titleText);

    bool IsOfRunes() const { return Data().PlanType == 1; }

    void OnInit() override {
        Click(Bind<Button>("btnChangeName"), [this] { OpenUIForm(EnumUIForm::PresetEditName, Data()); });
        Click(Bind<Button>("btnSwitch"), [this] {
            IsOfRunes() ? Manager::WearRunePlan(Data().Plan) : Manager::WearEquipPlan(Data().Plan);
            ShowTip("Applied Successfully!");
        });
        // The player's answer may come after this item is gone or shows another plan. Import is
        // therefore static and gets the kind and the number by value.
        Click(Bind<Button>("btnImport"), [this] { Import(IsOfRunes(), Data().Plan).Start(); });
    }
    void OnShow() override {
        // One generic lambda serves both event types. It compares just the plan number, so the
        // item must listen to the event of its own kind alone.
        const auto follow = [this](const auto& changed) {
            if (changed.Plan == Data().Plan) Refresh();
        };
        if (IsOfRunes())
            On<RefreshPresetRuneStatusEventArgs>(follow);
        else
            On<RefreshPresetEquipStatusEventArgs>(follow);
        Refresh();
    }

    void Refresh() {
        // Data() is as old as the list, so no more than the kind and the number are taken from it.
        // Name, state and places come from the manager.
        const Plan plan = IsOfRunes() ? Manager::GetRunePreset(Data().Plan) : Manager::GetEquipPreset(Data().Plan);
        titleText.SetPlain(Manager::NameOf(plan));
        // IsEquip decides between two looks: the plan in use shows its mark and background, any
        // other the button to wear it.
        for (const auto& [id, shown] :
             {std::pair("btnSwitch", !plan.IsEquip), {"btnInUse", plan.IsEquip}, {"bgInUse", plan.IsEquip}})
            Bind<Node>(id).SetActive(shown);
        static constexpr const char* equips[] = {"weaponItem", "armorItem", "headItem", "jewelryItem"};
        static constexpr const char* runes[] = {"weaponRuneList", "armorRuneList", "headRuneList", "jewelryRuneList"};
        // Index i picks both the node and the part, WUQI + i, so these arrays must keep the order
        // of the part ids.
        for (int i = 0; i < 4; ++i) {
            std::vector<GearPlace> places;
            // A part has one place for equipment but four sockets for runes, so a plan shows 4 or
            // 16 places.
            for (int socket = 0; socket < (IsOfRunes() ? 4 : 1); ++socket)
                places.push_back(PlaceIn(plan, static_cast<int>(EquipPartEnum::WUQI) + i, socket));
            Bind<List<GearPlace>>((IsOfRunes() ? runes : equips)[i]).Show(places);
        }
    }

    static Task<> Import(bool runes, int plan) {
        const char* question =
            runes ? "Save currently equipped runes as a new preset?" : "Save currently equipped gear as a new preset?";
        const bool sure = co_await AskPlayer("Import Preset", question, "OK");
        // Nothing has been changed up to here, so a refusal simply ends it.
        if (!sure) co_return;
        runes ? Manager::ImportCurrentRunesToPlan(plan) : Manager::ImportCurrentEquipsToPlan(plan);
        ShowTip("Imported Successfully!");
    }
};
REGISTER_ITEM(GearPlanItem);

class EquipmentPreset final : public Form<> {
    UI_NODE(List<Plan>, equipPresetItems);
    UI_NODE(List<Plan>, runePresetContent);

    void OnOpen() override {
        equipPresetItems.Show(Manager::GetEquipPresets());
        runePresetContent.Show(Manager::GetRunePresets());
        // Sets the tab each time the form opens, whichever one was left open before.
        Bind<engine::PageTab>("equipBtn").Select();
    }
};
REGISTER_FORM(EquipmentPreset);

}  // namespace
}  // namespace kelvrax
