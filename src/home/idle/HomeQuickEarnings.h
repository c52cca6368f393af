// An hour of idle rewards at once: three times a day for free, and once for an advert.
#pragma once

#include "data/player/rewards/RewardsDto.h"
#include "home/idle/LeaveBoxController.h"
#include "ui/Form.h"

namespace kelvrax {

class HomeQuickEarnings final : public Form<> {
    UI_NODE(Button, btnFreeAD);
    UI_NODE(Button, btnClaim);
    UI_NODE(Button, btnClaimGray);
    UI_NODE(List<RewardsDto>, rewardContent);
    UI_NODE(Label, adCount);
    UI_NODE(Label, tiCount);

    void OnInit() override;
    void OnOpen() override;
    void OnInitUI();
    Task<> OnADBtnClick();
    void Take(QuickClaim how);
};

}  // namespace kelvrax
