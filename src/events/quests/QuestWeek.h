// A week of quests: each day brings more of them, and their points open boxes. A form shows it with a panel over the
// part of its layout that holds points (expText), boxes (boxBtnList), days (dayBtnList) and quests (dayContent):
//   const QuestWeek week = QuestWeek::Of("gift.28", "CarnivalY1W1", "GalaCarnivalY1W1", EnumMaterial::CarnivalY1W1);
//   UI_NODE(QuestWeekView, viewModel);      viewModel.Show(week);
#pragma once

#include "data/player/ladders/Ladder.h"
#include "data/player/tasks/QuestController.h"
#include "engine/draw/Bar.h"
#include "engine/ui/ScrollView.h"
#include "ui/ItemView.h"
#include "ui/ladders/LadderList.h"
#include "ui/rewards/MaterialCounter.h"
#include "ui/time/TimerWrapper.h"

namespace kelvrax {

struct QuestWeek {
    static constexpr int Days = 7;

    std::string event;  // its run
    QuestList quests;   // of all days
    int points = 0;     // the material that opens its boxes
    Ladder boxes;
    std::function<void(int day, const std::vector<RewardsDto>&)> tellTaken = {};  // a single quest's, to statistics

    static QuestWeek Of(std::string event, std::string category, std::string boxes, int points);
    int Today() const;  // 1 to 7; 0: it isn't on
    QuestList QuestsOf(int day) const;
    int CountDone() const;                        // quests whose reward waits, of the days that have come
    bool HasReward() const;                       // of one of them, or in a box
    std::vector<RewardsDto> ClaimQuests() const;  // all that are done, of those days
};

class QuestWeekView final : public Panel {
public:
    // On today's quests. Newcomers see the first day with something to take before, and what a single quest brings
    // flies to the bar.
    void Show(const QuestWeek& week, bool isForNewcomers = false);
    void Refresh();
    const QuestWeek& Week() const { return week_; }

    void SelectDay(int day);
    Task<> Claim(Node& row);
    void CloseBoxes();
    void ShowMask() { btnCloseBox.GetNode().SetActive(true); }

private:
    UI_NODE(Node, expBg);
    UI_NODE(MaterialCounter, expText);
    UI_NODE(engine::Bar, expSlider);
    UI_NODE(LadderList, boxBtnList);
    UI_NODE(List<int>, dayBtnList);
    UI_NODE(List<QuestDto>, dayContent);
    UI_NODE(TimerWrapper, txtLeft);
    UI_NODE(Button, btnCloseBox);

    void OnInit() override;
    void OnUpdate(FrameTime frame) override;

    QuestWeek week_;
    int day_ = 1;
    std::int64_t points_ = -1;  // on the bar
    bool isForNewcomers_ = false;
    bool leaving_ = false;  // a row that was claimed
};

}  // namespace kelvrax
