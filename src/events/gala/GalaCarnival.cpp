// Two weeks of quests, each with points and boxes of its own.
#include "data/EnumMaterial.h"
#include "data/player/Dots.h"
#include "data/player/events/EventRun.h"
#include "data/player/tasks/Deeds.h"
#include "data/player/tasks/QuestGate.h"
#include "events/quests/QuestWeek.h"
#include "home/popups/UnlockModelController.h"
#include "home/tabs/HomeBottomTab.h"
#include "store/GiftBagController.h"
#include "ui/dialogs/UITip.h"
#include "ui/events/EventForm.h"
#include "ui/home/DotView.h"

namespace kelvrax {
namespace {

// The weeks are built on the first call and then kept, so references to them stay good. The index
// has to be 0 or 1.
const QuestWeek& WeekOf(std::size_t index) {
    static const QuestWeek weeks[] = {
        QuestWeek::Of("gift.28", "CarnivalY1W1", "GalaCarnivalY1W1", EnumMaterial::CarnivalY1W1),
        QuestWeek::Of("gift.29", "CarnivalY1W2", "GalaCarnivalY1W2", EnumMaterial::CarnivalY1W2)};
    return weeks[index];
}

const QuestGate firstGate("CarnivalY1W1", "gift.28"), secondGate("CarnivalY1W2", "gift.29");
const Dot firstDot("gift.28", [] { return WeekOf(0).HasReward(); }),
    secondDot("gift.29", [] { return WeekOf(1).HasReward(); });

class GalaCarnival final : public EventForm<> {
    UI_NODE(QuestWeekView, viewModel);
    UI_NODE(Node, weeks);

    static bool IsOn(std::size_t week) { return WeekOf(week).Today() > 0; }
    // The second week wins when both are on. With neither on it falls back to the first.
    std::string Event() const override { return WeekOf(IsOn(1) ? 1 : 0).event; }

    void OnInit() override {
        for (const std::size_t week : {0u, 1u}) {
            const std::string place = std::to_string(week);
            Bind<DotView>("tips" + place).Follow(WeekOf(week).event);
            Click(Bind<Button>("changeTabBtn" + place), [this, week] { ChangeTab(week); });
        }
    }
    void OnOpen() override {
        for (const int activity : {28, 29})
            GiftBagController::GetActivity(activity, true);  // they begin for the player
        // With both weeks over the form closes before the base class opens it or a week is shown.
        if (!IsOn(0) && !IsOn(1)) {
            ShowTip("The event has ended.");
            return Close();
        }
        Did(Deed::Login);  // also of those who were here before it began
        ChangeTab(IsOn(1) ? 1 : 0);
        EventForm::OnOpen();
    }
    void OnClose() override { HomeBottomTab::CheckNextPop(UnlockModelController::GetUnlockEnumByAct(28).value_or("")); }
    void OnRefresh() override {
        // The tabs are only of use when there are two weeks to choose from.
        weeks.SetActive(IsOn(0) && IsOn(1));
        // The first week can end while it is on view, and then the second takes its place.
        // Comparing the events keeps a week that is already shown from being shown anew; it is
        // just refreshed.
        if (!IsOn(0) && IsOn(1) && viewModel.Week().event != WeekOf(1).event) return ChangeTab(1);
        viewModel.Refresh();
    }
    void ChangeTab(std::size_t shown) {
        // Both markers are set each time, so the one chosen before goes out.
        for (const std::size_t week : {0u, 1u})
            Bind<Node>("tabOnChoose" + std::to_string(week)).SetActive(week == shown);
        viewModel.Show(WeekOf(shown));
    }
};
REGISTER_FORM(GalaCarnival);

}  // namespace
}  // namespace kelvrax
