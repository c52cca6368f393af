// The book of enemies. Those that the player hasn't met lie in the dark.
#pragma once

#include "home/library/LibraryController.h"
#include "ui/Form.h"
#include "ui/ItemView.h"

namespace kelvrax {

class Library final : public Form<> {
    UI_NODE(ViewAreaLoadGrid<LibraryDto>, content);

    void OnOpen() override;
    void InitUI();
};

class LibraryItem final : public ItemView<LibraryDto> {
    UI_NODE(Button, monsterBtn);
    UI_NODE(Node, monster);
    UI_NODE(Label, title);
    UI_NODE(Node, unlockNode);  // over those not met
    UI_NODE(Node, tip);

    void OnInit() override;
    void OnShow() override;
};

}  // namespace kelvrax
