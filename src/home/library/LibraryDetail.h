// An enemy that the player has met: its line, what it may do to slimes, and some gems for having met it. Arrows lead to
// the others.
#pragma once

#include "data/tables/rows/EnemyDropRows.h"
#include "engine/motion/Puppet.h"
#include "home/library/LibraryController.h"
#include "ui/Form.h"
#include "ui/ItemView.h"

namespace kelvrax {

class LibraryDetail final : public Form<LibraryDto> {
    UI_NODE(Button, LeftBtn);
    UI_NODE(Button, RightBtn);
    UI_NODE(Button, GetDiamond);
    UI_NODE(Label, txtDiamond);
    UI_NODE(Label, title);
    UI_NODE(Label, describe);
    UI_NODE(Node, monster);
    UI_NODE(Node, debuffBg);
    UI_NODE(List<DREnemyLibraryDebuff>, debuffContent);

    void OnInit() override;
    void OnOpen() override;
    void Step(int by);
    void refreshUI();
    void OnClickDiamond();

    LibraryDto libraryItemData_;
    int currentIndex_ = 0;  // in the book's order
};

class LibraryDebuffItem final : public ItemView<DREnemyLibraryDebuff> {
    UI_NODE(Node, debuffItemGUI);
    UI_NODE(Label, title);
    UI_NODE(Label, describe);

    void OnShow() override;
};

}  // namespace kelvrax
