// A socket of worn equipment, with the rune in it. That one can be kept from merges, and taken out.
#pragma once

#include "data/player/equipment/MemberInscriptionDto.h"
#include "ui/ItemView.h"

namespace kelvrax {

struct RuneSocketData {
    std::shared_ptr<const MemberInscriptionDto> Rune;  // none: it is empty
    bool Selectable = true;
    std::function<void()> OnClick = {};
    bool IsAnothers = false;  // nothing can be done with it
};

std::vector<RuneSocketData> SocketsOf(EquipPartEnum part);  // all four

class RuneDetailItem final : public ItemView<RuneSocketData> {
    UI_NODE(Button, btnSocket);
    UI_NODE(Button, btnLock);
    UI_NODE(Button, btnRemoveRune);
    UI_NODE(Node, emptyNode);
    UI_NODE(Node, runeNode);
    UI_NODE(Node, runePosition);
    UI_NODE(Label, runeDesc);
    UI_NODE(Node, showOnLocked);
    UI_NODE(Node, showOnUnlocked);
    UI_NODE(Node, blackMask);

    void OnInit() override;
    void OnShow() override;
    void OnRemoveRune();
};

}  // namespace kelvrax
