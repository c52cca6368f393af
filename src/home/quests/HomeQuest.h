// What there is to do today, this week and ever, and the gift for coming.
#pragma once

#include "data/player/daily/DailyController.h"
#include "data/player/daily/SignIn.h"
#include "data/player/tasks/QuestController.h"
#include "engine/ui/PageTab.h"
#include "ui/Form.h"
#include "ui/params/HomeParams.h"

namespace kelvrax {

// Only declared here: QuestItems.h defines it and includes this header, so including that one
// would make a circle.
struct QuestRow;

class HomeQuest final : public Form<std::optional<OpenQuestUIParam>> {
public:
    // The item views call these four through Owner<HomeQuest>(), so they are public, while the
    // drawing stays private.
    void Claim(const QuestRow& row);
    void OpenBox(QuestPeriod period, int boxId);
    void Sign();
    void OpenDayBox(const DailyBoxDto& box);

private:
    UI_NODE(engine::PageTab, tabDaily);
    UI_NODE(engine::PageTab, tabWeekly);
    UI_NODE(engine::PageTab, tabSign);
    UI_NODE(engine::PageTab, tabFeats);
    // ShowQuests reaches this node and tipWeekly by a name put together from the page, so renaming
    // them here alone isn't enough.
    UI_NODE(Node, tipDaily);
    UI_NODE(Node, tipWeekly);
    UI_NODE(Node, tipSign);
    UI_NODE(Node, tipFeats);
    UI_NODE(List<SignDay>, listSign);
    UI_NODE(List<QuestRow>, listFeats);
    UI_NODE(List<DailyBoxDto>, boxesSign);
    UI_NODE(Button, btnSign);
    UI_NODE(Node, signOff);

    void OnInit() override;
    void OnOpen() override;
    // Gives an index from 0 to 3 in the order of the four tabs above, and 0 when nothing is due.
    static int FirstDue();
    void ShowAll();
    void ShowQuests(QuestPeriod period, const std::string& page);
    void ShowSignIn();
    void ShowFeats();
    void ShowTaken(const std::vector<RewardsDto>& rewards);
};

}  // namespace kelvrax
