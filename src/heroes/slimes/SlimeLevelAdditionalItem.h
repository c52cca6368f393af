// What a slime gains at one of its levels; covered until it is there.
#pragma once

#include "ui/ItemView.h"

namespace kelvrax {

struct SlimeAddition {
    int level = 0;
    std::string term;  // what it is
    int currentLevel = 0;
};

class SlimeLevelAdditionalItem final : public ItemView<SlimeAddition> {
public:
    void RefreshAdditionalItem(int currentLevel);  // the cover goes when the slime has reached it

private:
    UI_NODE(Label, levelText);
    UI_NODE(Label, lockLevelText);
    UI_NODE(Label, levelInfoText);
    UI_NODE(Node, maskNode);

    void OnShow() override;
    void Show(bool reached);

    bool reached_ = false;
};

}  // namespace kelvrax
