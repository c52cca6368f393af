// A slime in the list of the slimes' page: who it is, how far its shards reach, and what can be done with it now.
#pragma once

#include "ui/ItemView.h"
#include "ui/items/SlimeHomeStarItem.h"

namespace kelvrax {

struct SlimeOnList {
    int towerId = 0;
};

class SlimeShowItem final : public ItemView<SlimeOnList> {
public:
    void Refresh();
    void RefreshMarks();  // what can be done now depends on what the player has
    void SetSelected(bool selected);

private:
    UI_NODE(Button, selectBtn);
    UI_NODE(Button, useBtn);
    UI_NODE(Button, craftableBtn);
    UI_NODE(Node, unlockChosed);
    UI_NODE(Node, equipNode);
    UI_NODE(Node, upgradeNode);
    UI_NODE(Node, shardSlider);
    UI_NODE(Label, shardsText);
    UI_NODE(Label, nameText);

    void OnInit() override;
    void OnShow() override {
        selected_ = false;
        Refresh();
    }

    bool selected_ = false;
};

}  // namespace kelvrax
