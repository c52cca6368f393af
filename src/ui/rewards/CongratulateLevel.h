// What the player gets for a new level: the banner builds up piece by piece, and the rewards follow.
#pragma once

#include "engine/motion/Puppet.h"
#include "ui/rewards/CongratulateCommon.h"

namespace kelvrax {

class CongratulateLevel final : public Form<UICongratulateCommonParam> {
    UI_NODE(Button, tabBtn);
    UI_NODE(engine::Puppet, bannerAnim);
    UI_NODE(List<RewardsDto>, rewardList);

    void OnInit() override {
        Click(tabBtn, [this] { OnCloseClick(); });
    }
    void OnOpen() override;
    void OnCloseClick() override;
};

}  // namespace kelvrax
