// The quests of an event that sells draws.
#include "engine/base/Log.h"
#include "events/summon/SummonForm.h"
#include "ui/dialogs/UITip.h"
#include "ui/items/ShowQuest.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {
namespace {

// Lists the event's quests and carries out what their rows ask for. The rows decide nothing
// themselves: their buttons call ClaimAll or Go on the form that owns them. Claiming takes the
// rewards of the whole list, whichever row was tapped, and needs the run to be on, while going to
// a quest needs it to be Open.
class SummonTask final : public SummonForm {
public:
    void ClaimAll() {
        if (!ThisRun().IsOn()) return engine::Log::Warning("活动已结束，无法领取奖励");
        const std::vector<RewardsDto> rewards = QuestController::ClaimAll(Summon().Quests());
        rewards.empty() ? ShowTip("Reward has been claimed!") : ShowRewards(rewards);
    }
    // Nothing of the event may lie over the page where the quest is done.
    void Go(const QuestDto& quest) {
        if (!IsOpen()) return Forms().TellClosed("Quest is closed.");
        // The summon page need not be there, so it is closed only if it is found.
        if (engine::UIForm* home = GetUIForm(Forms().home)) home->Close("");
        Close("");
        GoToQuest(quest);
    }

private:
    UI_NODE(List<QuestDto>, taskContent);

    void OnRefresh() override {
        ShowOpenTime();
        taskContent.Show(QuestController::Find(Summon().Quests()));
    }
};
REGISTER_FORM(SummonTask);

class SummonTaskItem final : public ItemView<QuestDto> {
    UI_NODE(Button, claimBtn);
    UI_NODE(Button, goNowBtn);

    void OnInit() override {
        Click(claimBtn, [this] { Owner<SummonTask>().ClaimAll(); });
        // Go closes the form before it uses the quest, so it gets a copy that doesn't depend on
        // this row's data.
        Click(goNowBtn, [this] { Owner<SummonTask>().Go(QuestDto(Data())); });
    }
    void OnShow() override { ShowQuest(*this, Data()); }
};
REGISTER_ITEM(SummonTaskItem);

}  // namespace
}  // namespace kelvrax
