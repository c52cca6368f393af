// A rune with what it raises. A tap does what the screen around it wants, and may open a form with the rune.
#pragma once

#include "data/player/equipment/MemberInscriptionDto.h"
#include "ui/ItemView.h"

namespace kelvrax {

struct RuneItemData {
    std::shared_ptr<const MemberInscriptionDto> Rune;
    bool Selected = false;
    std::function<void()> OnClick;
    int ClickPopup = 0;  // the id of a form
};

class RuneItem final : public ItemView<RuneItemData> {
public:
    void SetSelected(bool selected) { choice.SetActive(selected); }

private:
    UI_NODE(Button, btnRune);
    UI_NODE(Node, imgBg);
    UI_NODE(Node, buffNode);
    UI_NODE(Node, suo);
    UI_NODE(Node, choice);

    void OnInit() override {
        Click(btnRune, [this] { Tap(); });
    }
    void OnShow() override;
    void Tap();
};

}  // namespace kelvrax
