// The pop-up after nearly everything that gives rewards. A tap closes it, and what has a counter on the screen flies
// there.
#pragma once

#include "engine/ui/ScrollView.h"
#include "ui/Form.h"
#include "ui/params/RewardParams.h"
#include "ui/rewards/Unseen.h"

namespace kelvrax {

// Closes a pop-up that was opened with this, tells whoever waits for it, and sends the rewards to their counters.
void CloseWithRewards(engine::UIForm& popup, UICongratulateCommonParam param);

class CongratulateCommon final : public Form<UICongratulateCommonParam> {
    UI_NODE(Button, tabBtn);
    UI_NODE(engine::ScrollView, showScroll);
    UI_NODE(List<RewardsDto>, objList);
    UI_NODE(Label, infoTmp);

    void OnInit() override {
        Click(tabBtn, [this] { OnCloseClick(); });
    }
    void OnOpen() override;
    void OnClose() override { flying_ = {}; }  // from here on each counts as it arrives
    void OnCloseClick() override { CloseWithRewards(*this, Param()); }

    Unseen flying_;
};

}  // namespace kelvrax
