// Two weeks of quests, each with points and boxes of its own.
#include "data/EnumMaterial.h"
#include "data/TaskEnums.h"
#include "data/player/Dots.h"
#include "data/player/events/EventRun.h"
#include "data/player/tasks/QuestGate.h"
#include "engine/app/Events.h"
#include "events/quests/QuestWeek.h"
#include "framework/events/TaskRenewEventArgs.h"
#include "home/popups/UnlockModelController.h"
#include "home/tabs/HomeBottomTab.h"
#include "store/GiftBagController.h"
#include "ui/events/EventForm.h"
#include "ui/home/DotView.h"

namespace kelvrax {
namespace {

struct CarnivalWeek {
    QuestWeek quests;
    TaskEnums login;
};

const CarnivalWeek& WeekOf(std::size_t index) {
    static const CarnivalWeek weeks[] = {
        {QuestWeek::Of("gift.28", "CarnivalY1W1", "GalaCarnivalY1W1", EnumMaterial::CarnivalY1W1),
         TaskEnums::CarnivalY1W1Login},
        {QuestWeek::Of("gift.29", "CarnivalY1W2", "GalaCarnivalY1W2", EnumMaterial::CarnivalY1W2),
         TaskEnums::CarnivalY1W2Login}};
    return weeks[index];
}

const QuestGate firstGate("CarnivalY1W1", "gift.28"), secondGate("CarnivalY1W2", "gift.29");
const Dot firstDot("gift.28", [] { return WeekOf(0).quests.HasReward(); }),
    secondDot("gift.29", [] { return WeekOf(1).quests.HasReward(); });

// Whoever finds the carnival has logged in on its first day.
void CountFirstLogin(const CarnivalWeek& week) {
    if (week.quests.Today() != 1) return;
    for (const QuestDto& quest : QuestController::Find(week.quests.QuestsOf(1)))
        if (quest.TaskEnum == rec::NameOf(week.login) && quest.NowCondition == 0)
            engine::Events::FireNow(TaskRenewEventArgs{.FireTaskConditionDtos = {{1, week.login}}, .NeedSave = true});
}

class GalaCarnival final : public EventForm<> {
    UI_NODE(QuestWeekView, viewModel);
    UI_NODE(Node, weeks);

    static bool IsOn(std::size_t week) { return WeekOf(week).quests.Today() > 0; }
    std::string Event() const override { return WeekOf(IsOn(1) ? 1 : 0).quests.event; }

    void OnInit() override {
        for (const std::size_t week : {0u, 1u}) {
            const std::string place = std::to_string(week);
            Bind<DotView>("tips" + place).Follow(WeekOf(week).quests.event);
            Click(Bind<Button>("changeTabBtn" + place), [this, week] { ChangeTab(week); });
        }
    }
    void OnOpen() override {
        for (const int activity : {28, 29}) GiftBagController::GetActivity(activity, true);  // they begin for the player
        for (const std::size_t week : {0u, 1u}) CountFirstLogin(WeekOf(week));
        weeks.SetActive(IsOn(0) && IsOn(1));
        ChangeTab(IsOn(1) ? 1 : 0);
        EventForm::OnOpen();
    }
    void OnClose() override {
        HomeBottomTab::CheckNextPop(UnlockModelController::GetUnlockEnumByAct(28).value_or(""));
    }
    void OnRefresh() override { viewModel.Refresh(); }
    void ChangeTab(std::size_t shown) {
        for (const std::size_t week : {0u, 1u})
            Bind<Node>("tabOnChoose" + std::to_string(week)).SetActive(week == shown);
        viewModel.Show(WeekOf(shown).quests);
    }
};
REGISTER_FORM(GalaCarnival);

}  // namespace
}  // namespace kelvrax
