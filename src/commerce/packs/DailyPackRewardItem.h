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
    bool WasChosen = false;  // before the last tap
};

class DailyPackRewardItem final : public ItemView<DailyPackReward> {
    UI_NODE(Node, rewardNode);
    UI_NODE(Node, choseNode);
    UI_NODE(Button, btnMask);

    void OnInit() override {
        Click(btnMask, [this] { CallSafely(Data().OnTap); });
        choseNode.SetTouchable(false);  // a tap on it takes the choice back
    }
    void OnShow() override {
        ShowRewardIn(rewardNode, Data().Reward);
        choseNode.SetActive(Data().IsChosen);
        const bool isNew = Data().IsChosen && !Data().WasChosen;  // the others can be taken back at once
        btnMask.Rest(isNew ? 0.6f : 0);                           // the second of two quick taps would do that
    }
};

}  // namespace kelvrax
