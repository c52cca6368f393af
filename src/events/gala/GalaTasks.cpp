// Quests of the gala's island and of its puzzle begin anew each day.
#include "events/gala/GalaIslandController.h"
#include "events/puzzle/GalaPuzzleController.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/UITip.h"
#include "ui/events/EventForm.h"
#include "ui/items/ShowQuest.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {
namespace {

// One class serves two forms, the island's quests and the puzzle's. The name of the form's row
// picks the list in Quests, and claiming, listing and the event's run follow from it, so they
// cannot belong to different events.
class GalaTasks final : public EventForm<> {
public:
    bool MayGo() const { return ThisRun().Now() == EventRun::Open; }
    void ClaimAllTasks() {
        const std::vector<RewardsDto> rewards = QuestController::ClaimAll(Quests());
        rewards.empty() ? ShowTip("All rewards claimed!") : ShowRewards(rewards);
    }
    // Nothing of the gala may lie over the page where the quest is done.
    void Go(const QuestDto& quest) {
        // Which main screen has to close depends on the form; RowId gives both branches one type.
        const engine::RowId home = IsPuzzle() ? engine::RowId(GalaPuzzleController::Home) : EnumUIForm::GalaIsland;
        for (const engine::RowId form : {home, engine::RowId(EnumUIForm::GalaYear2Entrance)})
            if (engine::UIForm* open = GetUIForm(form)) open->Close("");
        Close("");
        GoToQuest(quest);
    }

private:
    UI_NODE(List<QuestDto>, taskContent);
    UI_NODE(TimerWrapper, timerWrapper);
    UI_NODE(Node, timeNode);
    UI_NODE(Node, finishNode);

    // The name has to match the form's row exactly; any other name gives the island's quests.
    bool IsPuzzle() const { return Row().name == "GalaPuzzleTask"; }
    const QuestList& Quests() const { return IsPuzzle() ? GalaPuzzleController::Quests : GalaIslandController::Quests; }
    // Taken from the list, so the form's phases are those of the run its quests belong to.
    std::string Event() const override { return Quests().run; }
    void OnRefresh() override {
        taskContent.Show(QuestController::Find(Quests()));
        timeNode.SetActive(MayGo());
        finishNode.SetActive(ThisRun().Now() == EventRun::Late);
        timerWrapper.SetEndAtNewDay(TimerWrapper::ClockFormat);
    }
};
REGISTER_FORM(GalaTasks);

class GalaIslandTaskItem final : public ItemView<QuestDto> {
    UI_NODE(Button, claimBtn);
    UI_NODE(Button, goNowBtn);

    void OnInit() override {
        Click(claimBtn, [this] { Owner<GalaTasks>().ClaimAllTasks(); });
        // Go closes this form before it uses the quest, so it is given a copy that does not depend
        // on the row.
        Click(goNowBtn, [this] { Owner<GalaTasks>().Go(QuestDto(Data())); });
    }
    void OnShow() override { ShowQuest(*this, Data(), Owner<GalaTasks>().MayGo()); }
};
REGISTER_ITEM(GalaIslandTaskItem);

}  // namespace
}  // namespace kelvrax
