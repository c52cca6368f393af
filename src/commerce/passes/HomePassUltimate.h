// The page of the battle pass. It is a form of its own, and a page of the diamond funds.
#pragma once

#include "commerce/passes/PassUltimateController.h"
#include "engine/draw/Bar.h"
#include "engine/motion/Puppet.h"
#include "ui/Widgets.h"
#include "ui/time/TimerWrapper.h"

namespace kelvrax {

class HomePassUltimate final : public Panel {
public:
    void OpenPass();
    void Refresh();

    // For its rows
    void Claim(int layer, int track, bool isChoice);  // all that is due comes, but what the player has to choose
    void BuyNextLayer(const PassUltimateItemDto& layer);

private:
    UI_NODE(Node, topBg);
    UI_NODE(Label, titleText);
    UI_NODE(Node, headerTextObj);
    UI_NODE(TimerWrapper, times);
    UI_NODE(engine::Bar, expSlider);
    UI_NODE(Label, expText);
    UI_NODE(Label, expLevelText);
    UI_NODE(Label, LevelText);
    UI_NODE(ViewAreaLoadGrid<PassUltimateItemDto>, passItemList);
    UI_NODE(Button, btnExtraCliam);
    UI_NODE(engine::Puppet, extraBoxAnim);
    UI_NODE(Node, btnExtraCliamRedIcon);
    UI_NODE(engine::Bar, expExtraSlider);
    UI_NODE(Label, expExtraText);
    UI_NODE(Label, expExtraLevelText);
    UI_NODE(Label, ultimatePassText);
    UI_NODE(Button, rateBtn);
    UI_NODE(Button, btnExpDetail);
    UI_NODE(Button, btnTipClose);
    UI_NODE(Node, detailNode);
    UI_NODE(Label, expRuleText);

    void OnInit() override;
    void OnShow() override;
    void ShowHeader();
    void ShowTexts();
    void ShowExp();
    void ShowTracks();
    void ShowExtra();
    void ScrollToDue();
    Task<> ClaimAll(int layer, int track);
    Task<> ClaimChoice(int layer, int track);
    void ClaimExtra();
    void Celebrate(int layer);

    PassUltimateDto pass_;
    Ref<engine::Routine> claiming_;
    bool boxMoves_ = false;  // one is to be opened
};

}  // namespace kelvrax
