// The week's quests of the guild, and the chests that their points open.
#include "data/player/rewards/RewardUtil.h"
#include "data/player/rewards/Trade.h"
#include "engine/draw/Bar.h"
#include "guild/GuildControl.h"
#include "guild/GuildEvents.h"
#include "social/guild/quests/GuildQuests.h"
#include "ui/Ask.h"
#include "ui/Form.h"
#include "ui/ItemView.h"
#include "ui/items/ShowQuest.h"
#include "ui/rewards/ShowRewards.h"
#include "ui/time/TimerWrapper.h"

namespace kelvrax {
namespace {

// What the server names as claimed is given in the same step as its new state is taken over.
void QuestsClaimed(const ReceiveGuildTaskRewardReqDto& ask, const GuildQuestReceivePanelResp& panel, Grant& grant) {
    // A reward is granted only for a quest that is both in the request and in the answer. The
    // request is tested before IsFirst, so a quest that wasn't asked for doesn't use up its key.
    // The key joins cycle and quest, as in guild.quest.7.12, so the same quest can be given again
    // in another week.
    for (const MiniGameGuildTaskResp& task : panel.taskList)
        if (std::ranges::count(ask.settingTaskIdList, task.settingTaskId) &&
            grant.IsFirst(fmt::format("guild.quest.{}.{}", ask.weekCycleId, task.settingTaskId)))
            grant.Add(RewardUtil::Read(task.taskReward));
    // The lambda only refers to the answer, so it must run while that still exists.
    grant.With([&panel] { GuildTaskController::UpdateGuildQuestPanelResp(panel); });
}
void ChestsClaimed(const ReceiveGuildTaskExtraRewardReqDto& ask, const GuildQuestReceivePanelResp& panel,
                   Grant& grant) {
    for (const TaskGuildExtraRewardDto& chest : panel.extraRewardDtoList) {
        // A missing id becomes 0 here and in ClaimChests alike, so that the two still match.
        const auto id = chest.chestId.value_or(0);
        if (std::ranges::count(ask.chestIdList, id) &&
            grant.IsFirst(fmt::format("guild.chest.{}.{}", ask.weekCycleId, id)))
            grant.Add(RewardUtil::Read(chest.reward));
    }
    grant.With([&panel] { GuildTaskController::UpdateGuildQuestPanelResp(panel); });
}
const AppMetricaDataDto Extra{"get", "guild_window", "guild_task_extra_reward", "guild_task_extra_reward", "material"};
const Trade claimQuests(GuildTaskApi::ClaimGuildQuestTaskReward, QuestsClaimed, Extra);
const Trade claimChests(GuildTaskApi::ClaimGuildQuestChestReward, ChestsClaimed, Extra);

Task<> RenewPanel() {
    co_await GuildTaskController::GetGuildQuestPanel();
}
Task<> TellRefusal(int code) {
    GuildControl::OnRefusal(code);
    // For these two codes the held panel is out of date, and a fresh one redraws the form through
    // its refresh event.
    if (code == GuildCode::TakenBefore || code == GuildCode::QuestsOver) co_await RenewPanel();  // it's still offered
}

// All that can be taken at once.
Task<> ClaimQuests() {
    ReceiveGuildTaskRewardReqDto ask{.weekCycleId = GuildTaskController::GetCycleId(),
                                     .taskCategory = GuildTaskController::Category};
    // The panel is read without a check, so this may run only while one is held.
    for (const MiniGameGuildTaskResp& task : GuildTaskController::Instance().panel->taskList)
        if (task.status == QuestStatus::Reached) ask.settingTaskIdList.push_back(task.settingTaskId);
    // Without a reached quest there is nothing to ask for, and no request goes out.
    if (ask.settingTaskIdList.empty()) co_return;
    const NetWait wait(0.5f);
    const auto claimed = co_await claimQuests(ask);
    if (claimed) co_return ShowRewards(RewardUtil::MergeRewards(claimed.Rewards));
    co_await TellRefusal(claimed.Code());
}

// Works like ClaimQuests, but for chests: a tap on one reached chest takes every reached chest.
Task<> ClaimChests() {
    ReceiveGuildTaskExtraRewardReqDto ask{.taskCategory = GuildTaskController::Category,
                                          .weekCycleId = GuildTaskController::GetCycleId()};
    for (const TaskGuildExtraRewardDto& chest : GuildTaskController::Instance().panel->extraRewardDtoList)
        if (chest.status == QuestStatus::Reached) ask.chestIdList.push_back(chest.chestId.value_or(0));
    if (ask.chestIdList.empty()) co_return;
    const NetWait wait(0.5f);
    const auto claimed = co_await claimChests(ask);
    if (claimed) co_return ShowRewards(RewardUtil::MergeRewards(claimed.Rewards));
    co_await TellRefusal(claimed.Code());
}

// One row of the quest list. Its claim button takes all reached quests, not just its own.
class GuildQuestTaskItem final : public ItemView<MiniGameGuildTaskResp> {
    UI_NODE(Button, btnClaim);
    UI_NODE(Button, btnGoNow);

    void OnInit() override {
        Click(btnClaim, [] { return ClaimQuests(); });
        Click(btnGoNow, [this] {
            GoToQuest(GuildTaskController::ToQuest(Data()));
            // The Close state makes GuildQuestTask's own handler close the form, so the row
            // needn't know its form.
            FireNow(RefreshGuildTaskTipEventArgs{GuildTaskController::Category, GuildRaidTaskState::Close});
        });
    }
    void OnShow() override { ShowQuest(*this, GuildTaskController::ToQuest(Data())); }
};
REGISTER_ITEM(GuildQuestTaskItem);

// Draws whatever panel GuildTaskController holds. Claims and renewals don't touch the form
// directly: they replace the panel, and the event fired for that leads back to Refresh.
class GuildQuestTask final : public Form<> {
    UI_NODE(Label, txtPoints);
    UI_NODE(TimerWrapper, timerWrapper);
    UI_NODE(engine::Bar, slider);
    UI_NODE(List<TaskGuildExtraRewardDto>, extraBoxes);
    UI_NODE(List<RewardsDto>, extraRewardNode);
    UI_NODE(Label, txtExtraDescribe);
    UI_NODE(List<MiniGameGuildTaskResp>, listView);

    void OnOpen() override {
        Refresh();
        On<RefreshGuildTaskTipEventArgs>([this](const RefreshGuildTaskTipEventArgs& changed) {
            if (changed.State == GuildRaidTaskState::Close) return Close();
            Refresh();
        });
        On<LeaveGuildEventArgs>([this](const auto&) { Close(); });
    }
    void Refresh() {
        const auto& panel = GuildTaskController::Instance().panel;
        // With no panel yet, the form stays as it is until the refresh event brings one.
        if (!panel) return;
        timerWrapper.SetEndAt(panel->nextRefreshTime, [this] {  // these quests are over
            // The renewal is started on its own, as this callback can't await it, and it goes on
            // after the form has closed.
            RenewPanel().Start();
            Close();
            return true;
        });
        txtPoints.SetText(std::to_string(panel->extraReward.value_or(0)));
        listView.Show(panel->taskList);
        extraBoxes.Show(panel->extraRewardDtoList);
        slider.SetValue(PartOf(*panel));
        // Without chests there is nothing to preview, and back() below would be undefined on an
        // empty list.
        if (panel->extraRewardDtoList.empty()) return;
        // The chests are sorted by points, so the first unclaimed one is the nearest goal. Once
        // all are claimed, the last one stays in view.
        const auto next = std::ranges::find_if(panel->extraRewardDtoList, [](const TaskGuildExtraRewardDto& chest) {
            return chest.status != QuestStatus::Claimed;
        });
        Preview(next == panel->extraRewardDtoList.end() ? panel->extraRewardDtoList.back() : *next);
    }

    // Each chest has an equal share of the bar.
    static float PartOf(const GuildQuestPanelResp& panel) {
        // Within a chest's share the bar grows evenly from the previous threshold to its own. With
        // chests at 20, 50 and 100 and 35 points, one chest is passed and the second is half
        // reached: (1 + 15 / 30) / 3 = 0.5.
        const auto points = static_cast<float>(panel.extraReward.value_or(0));
        const auto chests = static_cast<float>(panel.extraRewardDtoList.size());
        float before = 0, passed = 0;
        for (const TaskGuildExtraRewardDto& chest : panel.extraRewardDtoList) {
            const auto at = static_cast<float>(chest.point.value_or(0));
            // A passed threshold lies below the points, so at equals before only for a first chest
            // at 0 when there are 0 points. It then counts as full, which avoids dividing by zero.
            if (at >= points) return (passed + (at > before ? (points - before) / (at - before) : 1)) / chests;
            before = at;
            ++passed;
        }
        // All thresholds are passed, so the bar is full; with no chests it stays empty.
        return chests > 0 ? 1 : 0;
    }

public:
    // Public because ExtraBox calls it through its owner when a chest is tapped.
    void Preview(const TaskGuildExtraRewardDto& chest) {
        extraRewardNode.Show(RewardUtil::Read(chest.reward));
        // The text holds the placeholder {1}, so the points have to be the second value.
        const std::array<std::string, 2> values{"", fmt::format("<color=#3f9a2c>{}</color>", chest.point.value_or(0))};
        txtExtraDescribe.SetText(
            Texts::Fill(Texts::Get("Home/You can claim rewards when weekly points reach {1}"), values));
    }
};
REGISTER_FORM(GuildQuestTask);

class ExtraBox final : public ItemView<TaskGuildExtraRewardDto> {
    UI_NODE(Node, light);
    UI_NODE(Node, iconLock);
    UI_NODE(Node, iconOpen);
    UI_NODE(Label, txtPoints);

    void OnInit() override { Click(*GetNode().Get<Button>(), &ExtraBox::Open); }
    void OnShow() override {
        const bool isClaimed = Data().status == QuestStatus::Claimed;
        iconOpen.SetActive(isClaimed);
        // A reached chest keeps its lock until it is claimed; only the light tells it from one
        // still out of reach.
        iconLock.SetActive(!isClaimed);
        light.SetActive(Data().status == QuestStatus::Reached);
        txtPoints.SetText(std::to_string(Data().point.value_or(0)));
    }
    Task<> Open() {
        // The preview comes first and for every status, so a tap on a chest that can't be taken
        // yet still shows what is in it.
        Owner<GuildQuestTask>().Preview(Data());
        if (Data().status == QuestStatus::Reached) co_await ClaimChests();
    }
};
REGISTER_ITEM(ExtraBox);

}  // namespace
}  // namespace kelvrax
