// Shows any number of rewards at once, as those of a long absence.
#pragma once

#include "engine/ui/ScrollView.h"
#include "ui/Form.h"
#include "ui/params/RewardParams.h"
#include "ui/rewards/Unseen.h"

namespace kelvrax {

class CongratulateMore final : public Form<CongratulateMoreParam> {
    UI_NODE(Button, tabBtn);
    UI_NODE(engine::ScrollView, showScroll);
    UI_NODE(ViewAreaLoadGrid<RewardsDto>, container);

    void OnInit() override {
        Click(tabBtn, [this] { OnCloseClick(); });
    }
    void OnOpen() override;
    void OnClose() override { flying_ = {}; }
    void OnCloseClick() override;

    Unseen flying_;
};

}  // namespace kelvrax
