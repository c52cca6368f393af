// The page of one fund: its stages, what the chosen one costs, and its levels.
#pragma once

#include "commerce/passes/DiamondFundController.h"
#include "engine/ui/ScrollView.h"
#include "ui/ItemView.h"
#include "ui/ladders/LadderList.h"

namespace kelvrax {

struct FundStageData {
    DiamondFundController::Stage Stage;
    bool IsShown = false;
};

class HomeDiamondFund final : public ItemView<DiamondFundController::Stage> {  // the one to begin with; 0: the first
public:
    void OnStageTab(int stage);
    const LadderStep* Next(int index) const;  // the level above; none: it is the last

private:
    UI_NODE(Button, btnBuy);
    UI_NODE(Label, txtPrice);
    UI_NODE(Node, cardPrice);
    UI_NODE(Node, card);
    UI_NODE(List<FundStageData>, stageTabs);
    UI_NODE(LadderList, loopList);
    UI_NODE(engine::ScrollView, levelScroll);

    void OnInit() override;
    void OnShow() override;
    void Refresh();
    void OnBuyClick();

    DiamondFundController::Stage stage_;
    std::vector<LadderStep> levels_;
};

}  // namespace kelvrax
