// The daily sign-in: a gift for each day of the week above, and below them boxes for all the days together.
#pragma once

#include "data/player/daily/DailyController.h"
#include "data/player/daily/SignIn.h"
#include "engine/draw/Bar.h"
#include "ui/Form.h"

namespace kelvrax {

class HomeDailyNew final : public Form<> {
public:
    void OpenDay(const SignDay& day);
    void OpenBox(const DailyBoxDto& box);  // one that is still shut tells what is in it

private:
    UI_NODE(List<SignDay>, dayList);
    UI_NODE(Node, boxNode);
    UI_NODE(List<DailyBoxDto>, boxList);
    UI_NODE(Label, totalDays);
    UI_NODE(engine::Bar, progress);
    UI_NODE(Label, description);
    UI_NODE(List<RewardsDto>, rewardList);
    UI_NODE(Node, NotConnection);
    UI_NODE(Button, again);

    void OnInit() override;
    void OnOpen() override;
    Task<> AskForBoxes();
    Task<> AskAgain();
    void Refresh();
    void ShowGoods(const DailyBoxDto& box);

    int shownDays_ = 0;  // the box whose goods are seen
};

}  // namespace kelvrax
