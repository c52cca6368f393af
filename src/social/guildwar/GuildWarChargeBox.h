// The boxes that a member's energy opens in a round of the guild war: it shows the next one. A tap takes all that are
// reached, or tells what is in it.
//   UI_NODE(GuildWarChargeBox, boxRewardsNode);
#pragma once

#include "ui/Widgets.h"
#include "ui/rewards/BoxRewardItem.h"

namespace kelvrax {

class GuildWarChargeBox final : public Panel {
public:
    void RefreshUI();

private:
    UI_NODE(Button, boxButton);
    UI_NODE(Node, boxRewardsTip);
    UI_NODE(Node, boxAnimView);
    UI_NODE(Label, pointsTxt);
    UI_NODE(BoxRewardItem, boxRewardsParent);

    void OnInit() override;
    void OnUpdate(FrameTime frame) override;
    Task<> OnBoxClick();

    std::string rewards_;  // of a box that isn't reached yet
};

}  // namespace kelvrax
