// A chest at a wave of a world; the last one of a world is the largest. It rattles when it can be taken, and shows what
// is in it when its owner says so.
#pragma once

#include "data/player/rewards/LevelBoxDto.h"
#include "engine/motion/Puppet.h"
#include "ui/ItemView.h"
#include "ui/rewards/BoxRewardItem.h"

namespace kelvrax {

struct LevelBoxItemData {
    LevelBoxDto Box;
    // Takes the chest or lets the player look into it.
    std::function<void(const LevelBoxDto& box, const std::function<void()>& showBoxDetail)> reviceRewards;
};

class LevelBoxItem final : public ItemView<LevelBoxItemData> {
public:
    void RefreshData(LevelBoxDto box);

private:
    UI_NODE(Button, ClickItem);
    UI_NODE(engine::Puppet, imgBox);
    UI_NODE(Label, level);
    UI_NODE(Node, tip);
    UI_NODE(BoxRewardItem, boxDetailInfo);

    void OnInit() override;
    void OnShow() override;

    LevelBoxDto box_;
};

}  // namespace kelvrax
