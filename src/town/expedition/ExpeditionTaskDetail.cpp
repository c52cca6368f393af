// A task that nobody has brought home yet: what it pays, and who goes or is on the way.
#include "data/player/rewards/RewardUtil.h"
#include "framework/CrossDayComponent.h"
#include "town/errands/SlimeSlots.h"
#include "town/expedition/ExpeditionForms.h"
#include "town/expedition/ExpeditionReports.h"
#include "town/expedition/ExpeditionRewards.h"
#include "town/expedition/SlimeExpeditionController.h"
#include "ui/dialogs/Confirm.h"
#include "ui/dialogs/UITip.h"
#include "ui/guide/PointAt.h"
#include "ui/items/SlimePicture.h"
#include "ui/rewards/CommonRewardItem.h"
#include "ui/time/TimerWrapper.h"

namespace kelvrax {
namespace {

class ElementStone final : public ItemView<int> {  // a material
    void OnShow() override { Markup::Set(GetNode(), "src", PictureOfElement(Data())); }
};
REGISTER_ITEM(ElementStone);

// Works on task_, a copy of the task it was opened with. Choosing slimes only changes the form,
// through ShowTeam(); Dispatch() and Recall() go through the controller, read the stored task
// again and hand it to whoever opened the form with Tell(). A guide task is the exception: its
// dispatch changes the copy alone.
class ExpeditionTaskDetail final : public Form<ExpeditionTaskParam> {
    UI_NODE(SlimeSlots, slimeTeam);
    UI_NODE(List<RewardsDto>, rewardObj);
    UI_NODE(Node, anyElement);
    UI_NODE(List<int>, elementStone);
    UI_NODE(Label, greatSuccess);
    UI_NODE(Label, superSuccess);
    UI_NODE(TimerWrapper, timer);
    UI_NODE(Node, timerFake);
    UI_NODE(Label, timerFakeText);
    UI_NODE(Button, btnQuickSelect);
    UI_NODE(Button, btnDispatch);
    UI_NODE(Button, btnRecall);

    void OnInit() override {
        Click(btnQuickSelect, [this] { QuickSelect(); });
        Click(btnDispatch, [this] { Dispatch(); });
        Click(btnRecall, &ExpeditionTaskDetail::Recall);
    }

    void OnOpen() override {
        task_ = Param().task;
        Refresh();
        On<NewDayEventArgs>([this](const auto&) {  // a new day has other tasks
            // Only a waiting task closes. One whose slimes are out can still be brought home after
            // its day, and a guide task doesn't depend on the day.
            if (task_.TaskState == Expeditions::Waiting && !task_.IsGuideTask) Close();
        });
        // Started last, when the buttons it points at have been set up by Refresh().
        if (task_.IsGuideTask) Run(Guide());
    }

    Task<> Guide() {
        co_await PointAt(btnQuickSelect);
        co_await PointAt(btnDispatch);
    }

    const DRSlimeExpeditionTaskQuality& Quality() const {
        // Needs a task whose row and quality are both in the tables, as the pointer isn't checked.
        return *GetData<DataSlimeExpedition>().GetSlimeExpeditionTaskQualityDataByTaskId(task_.TaskLevelId);
    }

    void Refresh() {
        ShowExpedition(*this, task_);
        const std::vector<int> elements = ReadIds(task_.Elements);
        anyElement.SetActive(elements.empty());
        elementStone.Show(elements);
        // The rewards are shown before the team is set, because ShowTeam(), which hears of changes
        // to the team, goes over their views.
        rewardObj.Show(RewardUtil::Read(task_.Rewards));
        const SlimeSlots::Rules rules{
            .count = Quality().SlimeCount,
            .elements = elements,
            .changed = [this] { ShowTeam(); },
            .note =
                [](int towerId) {
                    return ExpeditionBonus(ExpeditionRewards::GetSlimeExpeditionTaskRewardAddPer(towerId));
                }};
        const bool isWaiting = task_.TaskState == Expeditions::Waiting;
        // Only a waiting task lets the player choose. Otherwise the slots show the slimes that
        // have gone, under the same rules.
        isWaiting ? slimeTeam.Choose(rules) : slimeTeam.Show(ReadIds(task_.SelectedSlimes), rules);
        ShowTime();
        ShowButtons();
    }

    void ShowTeam() {
        const std::vector<int> team = slimeTeam.Team();
        const auto chances = ExpeditionChances::GetTaskSuccessPer(team);
        greatSuccess.SetText(fmt::format("{:.2f}%", chances.great * 100));
        superSuccess.SetText(fmt::format("{:.2f}%", chances.super * 100));
        const float share = ExpeditionRewards::GetSlimeRewardsXishu(team);
        for (View* view : rewardObj.Views()) {
            // Worked out from the record and not from the number on screen, so that changing the
            // team again and again doesn't add up. Maps keep their count.
            const std::int64_t raised = ExpeditionRewards::Raised(rewardObj.RecordOf(*view), share);
            static_cast<CommonRewardItem*>(view)->ResetRewardNum(raised);
        }
    }

    void ShowTime() {
        const bool isWaiting = task_.TaskState == Expeditions::Waiting;
        timerFake.SetActive(isWaiting);
        const float hours = SlimeExpeditionController::GetTaskTimeConsumingByPrivilege(Quality().TimeConsuming);
        // The table has hours, which may be broken: 1.5 becomes 5400 seconds and is shown as
        // 01:30:00. The guide's task takes a few seconds whatever its quality.
        const int seconds = task_.IsGuideTask ? GuideSeconds : static_cast<int>(std::lround(hours * 3600));
        timerFakeText.SetText(fmt::format("{:02}:{:02}:{:02}", seconds / 3600, seconds / 60 % 60, seconds % 60));
        // A waiting task has no end yet; its length is shown by timerFake instead.
        if (isWaiting) return timer.SetEndAt(std::nullopt);
        // Runs when the clock is at its end. The controller updates the stored tasks, the copy is
        // taken anew, and ShowButtons() hides the recall once the task is no longer away. If the
        // task isn't stored, the copy stays as it is.
        const auto isBack = [this] {
            SlimeExpeditionController::CheckAndResetSlimeExpedition();
            if (const auto* stored = Expeditions::Find(task_._id)) task_ = *stored;
            ShowButtons();
            return true;
        };
        // Errands count in seconds, the timer in milliseconds.
        timer.SetEndAt(ExpeditionErrand::EndsAt(task_) * 1000, isBack, TimerWrapper::ClockFormat);
    }

    void ShowButtons() {
        btnQuickSelect.GetNode().SetActive(task_.TaskState == Expeditions::Waiting);
        btnDispatch.GetNode().SetActive(task_.TaskState == Expeditions::Waiting);
        // The guide's task can't be called back, so that the player can't leave the guide halfway.
        btnRecall.GetNode().SetActive(task_.TaskState == Expeditions::Away && !task_.IsGuideTask);
    }

    void QuickSelect() {
        const std::vector<int> team = task_.IsGuideTask ? std::vector{SlimeExpeditionController::GuideSlime}
                                                        : SlimeExpeditionController::AutoSelectTowerIds(task_);
        // If nobody can go, the slimes already chosen stay in their places.
        team.empty() ? ShowTip("No available Slimes for dispatch.") : slimeTeam.Set(team);
    }

    void Dispatch() {
        const std::vector<int> team = slimeTeam.Team();
        // Team() leaves out empty places, so a smaller size means that some are still free.
        if (std::ssize(team) != Quality().SlimeCount) return ShowTip("Please Select Slime to Expedition");
        if (task_.IsGuideTask) {
            // The controller isn't asked for the guide's task. State, slime and times are written
            // to the copy, and Tell() is the only way they reach the map.
            task_.TaskState = Expeditions::Away;
            task_.SelectedSlimes = std::to_string(team.front());
            task_.DispatchTime = ErrandNow();
            task_.EndTime = task_.DispatchTime + GuideSeconds;
        } else {
            if (!SlimeExpeditionController::DoDispatchTask(task_._id, team)) return ShowTip("Dispatch Failed");
            // Read again, since the controller changes the stored task and not this copy, and both
            // the report and Tell() need its team and times.
            task_ = *Expeditions::Find(task_._id);
        }
        ExpeditionReports::expedition_start(task_);
        Tell();
        Close("get");
    }

    // One of an earlier day is gone without its slimes.
    Task<> Recall() {
        const bool isOfToday = task_.StartTime == ErrandDay();
        const char* question = isOfToday ? "Cancel dispatch for this quest? Canceling will reset the quest timer."
                                         : "This task has expired. You can still get the rewards if you proceed. "
                                           "Canceling now will remove the task.";
        const bool sure = co_await AskPlayer("Cancel Dispatch", question, "Yes", "No");
        if (!sure) co_return;
        // The day may change while the question is open. What was asked for today's task no longer
        // holds then, so the player is asked again with the text for an expired one. This happens
        // once at most, as the second call starts with a task of an earlier day.
        if (isOfToday && task_.StartTime != ErrandDay()) co_return co_await Recall();  // midnight has passed
        isOfToday ? SlimeExpeditionController::DoRecallTask(task_._id)
                  : SlimeExpeditionController::DoDiscardTask(task_._id);
        task_ = *Expeditions::Find(task_._id);
        Tell();
        // A task of today stays open and is shown anew; one of an earlier day has nothing left to
        // show.
        isOfToday ? Refresh() : Close();
    }

    void Tell() {
        // Whoever opens the form may leave the callback out.
        if (const auto changed = Param().changed) changed(task_);
    }

    static constexpr int GuideSeconds = 5;
    SlimeExpeditionTaskDto task_;
};
REGISTER_FORM(ExpeditionTaskDetail);

// ---- who is back

class ExpeditionTaskDetailReturn final : public Form<ExpeditionTaskDetailReturnData> {
    UI_NODE(List<TowerDataDto>, slimeTeam);
    UI_NODE(List<RewardsDto>, rewardObj);
    UI_NODE(Label, successTmp);
    UI_NODE(Button, btnClaim);

    void OnInit() override {
        Click(btnClaim, [this] {
            // Copied before the form closes, since Param() belongs to the form and the callback
            // runs after it.
            const auto claim = Param().ClaimCallBack;
            Close("get");
            if (claim) claim();
        });
    }

    void OnOpen() override {
        const SlimeExpeditionTaskDto& task = Param().task;
        ShowExpedition(*this, task);
        // Bonus rewards come as entries of their own after the raised ones, so a material can be
        // listed twice.
        rewardObj.Show(ExpeditionRewards::Of(task).All());
        const std::vector<int> team = ReadIds(task.SelectedSlimes);
        // Add() puts cards behind those that are there, so the team of an earlier opening has to
        // go first.
        slimeTeam.Clear();
        for (const int slime : team) slimeTeam.Add(SlimeSlots::SlimeOf(slime));
        const bool isSuper = task.SuccessType == SlimeExpeditionTaskDto::Super;
        const bool isGreat = task.SuccessType == SlimeExpeditionTaskDto::Great;
        // Both shares as one number: a great success with slimes worth 0.21 shows 71.00%. The
        // counts above are rounded up one by one and maps get nothing, so they can differ a little
        // from it.
        const float share = ExpeditionRewards::GetSuccessTypeRewardsXishu(task.SuccessType) +
                            ExpeditionRewards::GetSlimeRewardsXishu(team);
        successTmp.SetText(fmt::format("{}<color=#FFE86B><size=36> ({})</size></color>",
                                       Texts::Get(isSuper   ? "Expedition/Super Success"
                                                  : isGreat ? "Expedition/Great Success"
                                                            : "Tip/Success"),
                                       ExpeditionBonus(share)));
        if (task.IsGuideTask) Run(PointAt(btnClaim));
    }
};
REGISTER_FORM(ExpeditionTaskDetailReturn);

}  // namespace
}  // namespace kelvrax
