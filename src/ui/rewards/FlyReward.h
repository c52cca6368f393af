// A reward flies to a counter that its caller looks after: the caller hears how much is still in the air.
#pragma once

#include "ui/Form.h"
#include "ui/params/RewardParams.h"
#include "ui/rewards/Flock.h"

namespace kelvrax {

class FlyReward final : public Form<FlyRewardParam> {
    UI_NODE(Node, mask);
    UI_NODE(Flock, showNodeList);

    void OnInit() override;
    void OnOpen() override;
    Task<> Fly(RewardsDto reward, int count, bool coins);
};

}  // namespace kelvrax
