// The forge on the blacksmith's page: the player chooses a part and how many pieces of it are to be made.
#pragma once

#include "data/player/equipment/EquipForgeController.h"
#include "data/player/materials/Purchase.h"
#include "engine/draw/Bar.h"
#include "town/smith/EquipForgeRatioForm.h"
#include "ui/ItemView.h"
#include "ui/Stepper.h"

namespace kelvrax {

// One part button's record. A tap hands part to choose, which leads back into the form that filled
// the record.
struct EquipPartCheck {
    EquipPartEnum part = EquipPartEnum::WUQI;
    std::function<void(EquipPartEnum part)> choose;
};
class EquipPartChecker final : public ItemView<EquipPartCheck> {
public:
    // The button never marks itself: the form's Choose tells every button whether it is the chosen
    // one, so at most one is marked.
    void SetIsChecked(bool checked);

private:
    UI_NODE(Button, btnPart);
    UI_NODE(Node, imgPart);

    void OnInit() override;
    void OnShow() override;
};

class BlacksmithForgeForm final : public Panel {
public:
    // True goes back to WUQI and a count of 1; false keeps the part and passes the present count
    // on.
    void Refresh4Reopen(bool resetSelection);

private:
    UI_NODE(Label, txtLevel);
    UI_NODE(engine::Bar, expBar);
    UI_NODE(Label, txtExp);
    UI_NODE(Node, maxLevel);
    UI_NODE(Node, upgradeRedPoint);
    UI_NODE(Button, btnUpgrade);
    UI_NODE(EquipForgeRatioForm, forgeRatioForm);
    UI_NODE(List<EquipPartCheck>, partCheckers);
    UI_NODE(Stepper, stepper);
    UI_NODE(Label, txtFragmentCount);
    UI_NODE(Node, imgMaterial);
    UI_NODE(Label, txtMaterialCount);
    UI_NODE(Label, txtCoinCount);
    UI_NODE(Button, btnForge);
    UI_NODE(Button, bgDisableForge);

    void OnInit() override;
    void OnShow() override;
    void Choose(EquipPartEnum part);
    void StartCount(int count = 1);
    void ShowLevel();
    void ShowCost(int count);
    // Fragments, coins, material: ShowCost pairs them with its labels by index, so both orders
    // must change together.
    std::vector<Price> PricesOf(int count) const;
    Task<> Forge();

    // Must have an entry in the table of forged parts.
    EquipPartEnum part_ = EquipPartEnum::WUQI;
};

}  // namespace kelvrax
