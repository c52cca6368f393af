// The island's quests begin anew each day.
#include "events/gala/GalaIslandController.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/UITip.h"
#include "ui/events/EventForm.h"
#include "ui/items/ShowQuest.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {
namespace {

class GalaIslandTask final : public EventForm<> {
public:
    // True in the Open phase alone; the rows pass it on to ShowQuest, and the clock is shown by
    // it.
    bool MayGo() const { return ThisRun().Now() == EventRun::Open; }
    void ClaimAllTasks() {
        // A row's button claims for the whole list, so pressing one row may bring several rewards.
        // An empty result shows a tip instead of an empty window.
        const std::vector<RewardsDto> rewards = QuestController::ClaimAll(GalaIslandController::Quests);
        rewards.empty() ? ShowTip("All rewards claimed!") : ShowRewards(rewards);
    }
    // Nothing of the gala may lie over the page where the quest is done.
    void Go(const QuestDto& quest) {
        // A form that is not open gives null and is passed over.
        for (const EnumUIForm form : {EnumUIForm::GalaIsland, EnumUIForm::GalaYear2Entrance})
            if (engine::UIForm* open = GetUIForm(form)) open->Close("");
        Close("");
        GoToQuest(quest);
    }

private:
    UI_NODE(List<QuestDto>, taskContent);
    UI_NODE(TimerWrapper, timerWrapper);
    UI_NODE(Node, timeNode);
    UI_NODE(Node, finishNode);

    std::string Event() const override { return GalaIslandController::Event; }
    void OnRefresh() override {
        taskContent.Show(QuestController::Find(GalaIslandController::Quests));
        // Outside Open and Late neither the clock nor the end note is shown.
        timeNode.SetActive(MayGo());
        finishNode.SetActive(ThisRun().Now() == EventRun::Late);
        timerWrapper.SetEndAtNewDay(TimerWrapper::ClockFormat);
    }
};
REGISTER_FORM(GalaIslandTask);

class GalaIslandTaskItem final : public ItemView<QuestDto> {
    UI_NODE(Button, claimBtn);
    UI_NODE(Button, goNowBtn);

    void OnInit() override {
        Click(claimBtn, [this] { Owner<GalaIslandTask>().ClaimAllTasks(); });
        // A copy, since Go closes the form that holds this row and its data before GoToQuest reads
        // the quest.
        Click(goNowBtn, [this] { Owner<GalaIslandTask>().Go(QuestDto(Data())); });
    }
    void OnShow() override { ShowQuest(*this, Data(), Owner<GalaIslandTask>().MayGo()); }
};
REGISTER_ITEM(GalaIslandTaskItem);

}  // namespace
}  // namespace kelvrax
