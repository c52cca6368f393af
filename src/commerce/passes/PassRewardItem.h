// A reward of a pass: closed, waiting or taken. The passes and funds lay it out alike.
//   UI_NODE(List<PassReward>, freeRewardItem);   freeRewardItem.Show(std::vector{PassReward{reward, state}});
#pragma once

#include "commerce/passes/PassUltimateController.h"
#include "ui/ItemView.h"
#include "ui/rewards/CommonRewardItem.h"

namespace kelvrax {

struct PassReward {
    RewardsDto Reward;
    PassRewardState State = PassRewardState::Locked;
    bool IsBought = true;  // false: a lock says that its track isn't
};

class HomePassUltimateRewardItem final : public ItemView<PassReward> {
    UI_NODE(Node, rewardAnim);
    UI_NODE(List<RewardsDto>, rewardNode);
    UI_NODE(Node, lockNode);
    UI_NODE(Node, receivedNode);

    void OnInit() override;
    void OnShow() override;
};

}  // namespace kelvrax
