// What the slimes have earned while the player was away.
#pragma once

#include "data/player/rewards/RewardsDto.h"
#include "ui/Form.h"

namespace kelvrax {

class HomeWelcomBack final : public Form<> {
    UI_NODE(Button, btnClaim);
    UI_NODE(Node, claimOff);  // nothing has come yet
    UI_NODE(Button, btnQuick);
    UI_NODE(Label, idleTimeText);
    UI_NODE(Label, txtCap);
    UI_NODE(List<RewardsDto>, rewardContent);
    UI_NODE(Node, emptyNode);

    void OnInit() override;
    void OnOpen() override;
    void OnUpdate(engine::FrameTime frame) override;
    void ShowTime();
    void ShowBox();
    void OnClaimClick();

    int minutes_ = -1;  // of which the box shown is
};

}  // namespace kelvrax
