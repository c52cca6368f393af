// The rows, boxes and days of the quest form.
#pragma once

#include "engine/draw/Bar.h"
#include "home/quests/HomeQuest.h"
#include "ui/ItemView.h"
#include "ui/rewards/BoxRewardItem.h"
#include "ui/rewards/CommonRewardItem.h"

namespace kelvrax {

// Kept by value, so a row stays whole when the controllers' lists change.
struct QuestRow {
    std::optional<QuestPeriod> Period;  // none: an achievement
    QuestDto Quest;
};

// Serves the daily, weekly and achievement lists alike. The row's Period tells HomeQuest which
// kind of claim to make.
class QuestItem final : public ItemView<QuestRow> {
    UI_NODE(Node, imgIcon);
    UI_NODE(Label, txtPoints);
    UI_NODE(Button, btnTake);
    UI_NODE(Button, btnGo);

    void OnInit() override;
    void OnShow() override;
};

// The period travels with the box, because HomeQuest::OpenBox needs it together with the box id.
struct QuestBoxRow {
    QuestPeriod Period = QuestPeriod::Day;
    ActiveBoxDto Box;
};

class QuestBox final : public ItemView<QuestBoxRow> {
    UI_NODE(Button, btnBox);
    UI_NODE(Node, imgBox);
    UI_NODE(Label, txtNeed);
    UI_NODE(Node, imgTaken);
    UI_NODE(Node, tip);
    // Closed whenever the box is shown, and opened by a tap while the box is neither ready nor
    // claimed.
    UI_NODE(BoxRewardItem, boxDetailInfo);

    void OnInit() override;
    void OnShow() override;
};

// For all the days on which the player has signed in.
class DayBoxItem final : public ItemView<DailyBoxDto> {
    UI_NODE(Button, ClickIt);
    UI_NODE(Label, dayNum);
    UI_NODE(Node, img);
    UI_NODE(Node, imgOpen);
    // Lit only while the box can be claimed and hasn't been taken.
    UI_NODE(Node, light);
    UI_NODE(BoxRewardItem, boxDetailInfo);

    void OnInit() override;
    void OnShow() override;
};

// One day of the sign-in week. Its rewards are looked up by the day's number, and the tap leads to
// the same Sign as the button of the form.
class SignItem final : public ItemView<SignDay> {
    UI_NODE(Button, btnDay);
    UI_NODE(Label, txtDay);
    UI_NODE(List<RewardsDto>, rewards);
    UI_NODE(Node, imgTaken);

    void OnInit() override;
    void OnShow() override;
};

}  // namespace kelvrax
