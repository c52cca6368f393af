// The runes on the equipment page: all that aren't worn, of one part or of every part. A tap tells about a rune and
// marks it for as long as the player looks at it.
#pragma once

#include <optional>

#include "data/player/equipment/InscriptionDataManager.h"
#include "ui/items/RuneItem.h"

namespace kelvrax {

struct RuneDetailCloseEventArgs {};

class HomePackRune final : public Panel {
    UI_NODE(ViewAreaLoadGrid<RuneItemData>, runeList);
    UI_NODE(Node, noItemText);
    UI_NODE(Button, btnChoiceSlot);
    UI_NODE(Node, choiceSlotNode);
    UI_NODE(Node, btnSelf);  // the page around the open list: a tap there closes it
    UI_NODE(Label, ChoiceSlotName);

    void OnInit() override;
    void OnShow() override;
    void ShowChoices(bool shown);
    void Choose(std::optional<EquipPartEnum> part);  // none: all
    void ReloadItems();
    std::vector<MemberInscriptionDto> ReadTargetData() const;
    RuneItemData ToShow(const MemberInscriptionDto& rune);
    void RefreshByEvent(const InscriptionChangedEventArgs& change);
    void Redraw(const std::vector<MemberInscriptionDto>& runes);  // those of them that are listed, where they stand
    void SetSelection(int runeId);                                // of its record; 0: none
    void UpdateNoItemText() { noItemText.SetActive(runeList.Count() == 0); }

    std::optional<EquipPartEnum> choose_;
    int selectionId_ = 0;
};

}  // namespace kelvrax
