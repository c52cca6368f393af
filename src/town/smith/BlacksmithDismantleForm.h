// Dismantling on the blacksmith's page: the player chooses pieces that nobody wears, and sees what comes out of them.
#pragma once

#include <set>

#include "data/player/equipment/EquipDismantleController.h"
#include "town/smith/EquipFindChecker.h"
#include "ui/items/EquipMentItem.h"

namespace kelvrax {

class BlacksmithDismantleForm final : public Panel {
public:
    void Start();  // nothing is chosen
    void RefreshItemList();

private:
    UI_NODE(ViewAreaLoadGrid<EquipMentItemData>, viewAreaLoadGrid);
    UI_NODE(Node, txtNone);
    UI_NODE(EquipFindChecker, equipFindChecker);
    UI_NODE(Node, estimateForm);
    UI_NODE(Label, txtShards);
    UI_NODE(List<InscriptionQualityEnum>, inscriptionContent);
    UI_NODE(Label, txtSelected);
    UI_NODE(Button, btnDismantle);
    UI_NODE(Button, disabledBtnDismantleBg);

    void OnInit() override;
    void ShowChoice();
    void ChooseAll(EquipFindChecker::Qualities qualities);
    bool AreChosen(EquipFindChecker::Qualities qualities) const;
    EquipList Chosen() const;
    Task<> Confirm();
    void Dismantle();

    EquipList listed_;
    std::set<std::string> selections_;  // their ids in the pack
};

}  // namespace kelvrax
