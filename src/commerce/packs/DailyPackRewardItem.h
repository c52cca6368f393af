// One of the goods that a player can choose, with a tick once it is.
#pragma once

#include "ui/ItemView.h"
#include "ui/rewards/CommonRewardItem.h"
#include "ui/rewards/Reveal.h"

namespace kelvrax {

struct DailyPackReward {
    RewardsDto Reward;
    bool IsChosen = false;
    std::function<void()> OnTap;
};

class DailyPackRewardItem final : public ItemView<DailyPackReward> {
    UI_NODE(Node, rewardNode);
    UI_NODE(Node, choseNode);
    UI_NODE(Button, btnMask);

    void OnInit() override {
        ClickOnce(btnMask, [this] { CallSafely(Data().OnTap); });
        choseNode.SetTouchable(false);  // a tap on it takes the choice back
    }
    void OnShow() override {
        ShowRewardIn(rewardNode, Data().Reward);
        choseNode.SetActive(Data().IsChosen);
    }
};

}  // namespace kelvrax
