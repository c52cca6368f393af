// One of the three tools below the field: how many there are, when the next pickaxe is made, and the advert that brings
// some more when none is left.
#pragma once

#include "town/mine/MiningClickerGameControl.h"
#include "ui/ItemView.h"
#include "ui/rewards/MaterialCounter.h"
#include "ui/time/TimerWrapper.h"

namespace kelvrax {

struct MiningToolData {
    MiningToolEnum tool{};
    std::function<void()> choose;
    std::function<bool()> isChosen;
};

class MiningToolItem final : public ItemView<MiningToolData> {
public:
    void Refresh();

private:
    UI_NODE(Button, toolBtn);
    UI_NODE(Button, adBtn);
    UI_NODE(Node, bg0);
    UI_NODE(Node, bg1);
    UI_NODE(Node, icon);
    UI_NODE(MaterialCounter, countTmp);
    UI_NODE(Node, mostTmp);
    UI_NODE(TimerWrapper, timePanel);
    UI_NODE(Node, adObj);
    UI_NODE(Node, adIcon);
    UI_NODE(Label, adCount);
    UI_NODE(Label, adTimes);
    UI_NODE(Node, adImgObj);
    UI_NODE(Node, adTicketImgObj);

    const MiningTool& Tool() const { return MiningTool::Of(Data().tool); }
    void OnInit() override;
    void OnShow() override;
    void ShowNextPickaxe();
    Task<> WatchAdvert();
};

}  // namespace kelvrax
