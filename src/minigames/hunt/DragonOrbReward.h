// The chest of the claw machine: prizes that were broken out of the belt and wait to be taken.
#pragma once

#include <functional>

#include "data/player/rewards/RewardsDto.h"
#include "ui/Form.h"

namespace kelvrax {

struct DragonOrbRewardParam {
    std::vector<RewardsDto> Rewards;
    std::function<void(bool isUnseen)> OnClosed;  // unseen: they were claimed, and the player had no answer
};

class DragonOrbReward final : public Form<DragonOrbRewardParam> {
    UI_NODE(Button, btnMaskClose);
    UI_NODE(Button, btnClaim);
    UI_NODE(List<RewardsDto>, rewardContent);

    void OnInit() override;
    void OnOpen() override;
    void OnClose() override;
    Task<> Claim();

    bool unanswered_ = false;  // a claim of these prizes, which the game repeats by itself
};

}  // namespace kelvrax
