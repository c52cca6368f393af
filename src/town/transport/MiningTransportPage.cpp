// The page of the transports, and the pop-up that asks who shall go.
#include "data/EnumMaterial.h"
#include "engine/motion/Puppet.h"
#include "framework/CrossDayComponent.h"
#include "town/errands/SlimeSlots.h"
#include "town/transport/MiningTransportController.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/Confirm.h"
#include "ui/dialogs/UITip.h"
#include "ui/items/SlimePicture.h"
#include "ui/rewards/MaterialCounter.h"
#include "ui/rewards/ShowRewards.h"
#include "ui/scroll/ParallaxLooper.h"
#include "ui/time/TimerWrapper.h"

namespace kelvrax {
namespace {

// What one line of the list needs. The task is a copy from the moment the page was filled, so
// after each change `refresh` has to fetch the rows anew.
struct TransportRow {
    int number = 1;
    MiningTransportTaskDto task;
    std::function<void()> refresh;  // the page
};

std::string LengthOf(const MiningTransportTaskDto& task) {
    return DateTimeUtility::RefreshTimeLeftLastFormatSecondS(static_cast<double>(task.durationSeconds));
}

// What the pop-up is opened with: the task to show, and what to do with the slime that was chosen.
// The pop-up itself changes no task.
struct MiningTransportSlimeHandler {
    MiningTransportTaskDto task;
    std::function<void(int slimeId)> send;
};

class MiningDispatchDetail final : public Form<MiningTransportSlimeHandler> {
    UI_NODE(SlimeSlots, slimeTeam);
    UI_NODE(Node, qualityFrame);
    UI_NODE(Node, imgTask);
    UI_NODE(Label, taskTitle);
    UI_NODE(Label, taskDesc);
    UI_NODE(Label, rewardCount);
    UI_NODE(Label, timerText);
    UI_NODE(Button, btnDispatch);

    // An empty team keeps the pop-up open with a tip, so `send` always gets a slime.
    void OnInit() override {
        Click(btnDispatch, [this] {
            const std::vector<int> team = slimeTeam.Team();
            if (team.empty()) return ShowTip("Please Select Slime to Transport");
            // Copied before Close, so that the call after it doesn't depend on the form's
            // parameter still being there.
            const auto send = Param().send;
            Close("get");
            send(team.front());
        });
    }
    void OnOpen() override {
        const MiningTransportTaskDto& task = Param().task;
        Markup::Set(qualityFrame, "src", task.Frame());
        Markup::Set(imgTask, "src", task.Picture());
        taskTitle.SetTerm(task.Name());
        taskDesc.SetTerm(task.Description());
        rewardCount.SetText(fmt::format("x{}", task.rewardIronPickaxe));
        timerText.SetText(LengthOf(task));
        // One slime only, in line with `send`, which takes just the first of the team.
        slimeTeam.Choose({.count = 1});
    }
};
REGISTER_FORM(MiningDispatchDetail);

// One task in the list. OnShow picks the visible parts from the task's state, and the buttons hand
// over to the controller and then have the page filled again.
class MiningTransportTaskItem final : public ItemView<TransportRow> {
    UI_NODE(Node, qualityFrame);
    UI_NODE(Node, imgTask);
    UI_NODE(Label, taskTitle);
    UI_NODE(Label, taskDesc);
    UI_NODE(Label, boardTmp);
    UI_NODE(Label, txtRewardCount);
    UI_NODE(Label, rewardObjTmp);
    UI_NODE(Node, rewardObj);
    UI_NODE(Node, bg0);
    UI_NODE(Node, bg1);
    UI_NODE(engine::Puppet, slime);
    UI_NODE(Node, timerObj0);
    UI_NODE(Label, timerTmp0);
    UI_NODE(TimerWrapper, timerObj1);
    UI_NODE(Button, btnDispatch);
    UI_NODE(Button, btnCancel);
    UI_NODE(Button, btnClaim);
    UI_NODE(Node, maskObj);

    void OnInit() override {
        Click(btnDispatch, [this] {
            // The row is copied into the function, because the pop-up stays open for as long as
            // the player likes and the item may show another task by then. The list is refreshed
            // after a failure too, as the shown state may be out of date.
            const auto send = [row = Data()](int slimeId) {
                if (!MiningTransportController::DispatchTransportTask(row.task._id, slimeId))
                    ShowTip("Dispatch Failed");
                row.refresh();
            };
            OpenUIForm(EnumUIForm::MiningDispatchDetail, MiningTransportSlimeHandler{Data().task, send});
        });
        Click(btnCancel, [this] { Cancel(Data()).Start(); });
        Click(btnClaim, [this] {
            // Copied first: the refresh below fills the list anew, and Data() might then be
            // another row.
            const TransportRow row = Data();
            const auto won = MiningTransportController::ClaimTaskReward(row.task._id);
            row.refresh();
            ShowRewards(won);
        });
    }

    void OnShow() override {
        const MiningTransportTaskDto& task = Data().task;
        Markup::Set(qualityFrame, "src", task.Frame());
        Markup::Set(imgTask, "src", task.Picture());
        taskTitle.SetTerm(task.Name());
        taskDesc.SetTerm(task.Description());
        boardTmp.SetText(std::to_string(Data().number));
        for (Label* count : {&txtRewardCount, &rewardObjTmp})
            count->SetText(fmt::format("x{}", task.rewardIronPickaxe));
        // At most one of the three holds; a claimed task has none of them and gets the mask
        // instead. Each part is switched on or off every time, so nothing stays from a task shown
        // here before.
        const bool waits = task.taskState == Transports::Waiting, isAway = task.taskState == Transports::Away,
                   isBack = task.taskState == Transports::Back;
        bg0.SetActive(!isAway && !isBack);
        bg1.SetActive(isAway || isBack);
        slime.GetNode().SetActive(isAway || isBack);
        timerObj0.SetActive(waits);
        timerTmp0.SetText(LengthOf(task));
        btnDispatch.GetNode().SetActive(waits);
        btnCancel.GetNode().SetActive(isAway);
        btnClaim.GetNode().SetActive(isBack);
        rewardObj.SetActive(isBack);
        maskObj.SetActive(task.taskState == Transports::Claimed);
        if (isAway || isBack) ShowSlime(task);
        // Runs when the countdown ends. The upkeep comes first, so that the task has its new state
        // when the page reads it.
        const auto arrived = [this] {
            MiningTransportController::CheckAndRefreshTodayTasks();
            // Put off, because the refresh shows the list anew while this still runs inside the
            // timer of one of its rows. It takes a copy of the function and so doesn't need the
            // item any more.
            DoDelay(0, [refresh = Data().refresh] { refresh(); });
            return true;
        };
        // EndsAt counts in seconds, the timer in milliseconds: an end at 7000 s is passed as
        // 7,000,000. Without a slime away there is no end, which also clears one set earlier.
        timerObj1.SetEndAt(isAway ? std::optional(TransportErrand::EndsAt(task) * 1000) : std::nullopt, arrived,
                           TimerWrapper::ClockFormat);
    }

    // Called only for tasks that are away or back. The ids are stored as text, and if none can be
    // read the picture stays as it was.
    void ShowSlime(const MiningTransportTaskDto& task) {
        const std::vector<int> team = ReadIds(task.selectedSlimeId);
        if (!team.empty()) Markup::Set(slime.GetNode(), "src", PictureOfSlime(team.front()));
        slime.Play(task.taskState == Transports::Away ? "walk" : "daiji", true);
    }

    // The ground moves only while the slime walks; once it is back, both layers stand still.
    void OnUpdate(FrameTime frame) override {
        if (Data().task.taskState != Transports::Away) return;
        far_.Advance(frame.dt);
        near_.Advance(frame.dt);
    }

    // A coroutine that waits for the player's answer. It is static and takes the row by value, so
    // it can go on even if the item has gone or shows something else meanwhile.
    static Task<> Cancel(TransportRow row) {
        const bool isOfToday = row.task.startTime == ErrandDay();
        const char* question = isOfToday ? "Cancel dispatch for this quest? Canceling will reset the quest timer."
                                         : "This quest has expired. You can still get the rewards if you proceed. "
                                           "Canceling now will remove the quest.";
        const bool sure = co_await AskPlayer("Cancel Dispatch", question, "Yes", "No");
        if (!sure) co_return;
        // The answer was given to the question about today's task, but by now the controller would
        // remove the task instead of resetting it. So the player is asked again, with the other
        // text; that second round has isOfToday false and can't repeat itself.
        if (isOfToday && row.task.startTime != ErrandDay()) co_return co_await Cancel(row);  // midnight has passed
        MiningTransportController::CancelTransportTask(row.task._id);
        row.refresh();
    }

    ParallaxLooper far_{Bind<Node>("far0"), Bind<Node>("far1"), 30},
        near_{Bind<Node>("near0"), Bind<Node>("near1"), 90};
};
REGISTER_ITEM(MiningTransportTaskItem);

class MiningTransportPage final : public Form<> {
    UI_NODE(MaterialCounter, tiegaoCountTmp);
    UI_NODE(Node, tiegaoAnim);
    UI_NODE(Label, taskCountTmp);
    UI_NODE(List<TransportRow>, taskListContent);
    UI_NODE(Button, btnRule);
    UI_NODE(Button, ruleLayout);
    UI_NODE(Button, BtnRulemask);

    void OnInit() override {
        tiegaoCountTmp.Count(EnumMaterial::OreIronPickaxe, tiegaoAnim);
        Click(btnRule, [this] { ruleLayout.GetNode().SetActive(true); });
        // The rules close on a tap on the panel itself as well as on the mask.
        for (Button* close : {&ruleLayout, &BtnRulemask})
            Click(*close, [this] { ruleLayout.GetNode().SetActive(false); });
    }
    void OnOpen() override {
        ruleLayout.GetNode().SetActive(false);
        // Before the first Refresh, which only reads: slimes that came back while the page was
        // closed are then shown as such, and missing tasks are there.
        MiningTransportController::CheckAndRefreshTodayTasks();
        Refresh();
        On<NewDayEventArgs>([this](const auto&) { Refresh(); });
    }
    void Refresh() {
        // The rows keep `refresh` and pass it on to pop-ups, timers and questions that can outlast
        // the page. The Ref tells whether the page still exists, and without it the function does
        // nothing.
        const Ref<MiningTransportPage> self = this;
        const auto refresh = [self] {
            if (self) self->Refresh();
        };
        std::vector<TransportRow> rows;
        // The size before the push gives the number, so the first row is 1.
        for (const MiningTransportTaskDto& task : MiningTransportController::FindTransportTasks())
            rows.push_back({static_cast<int>(rows.size()) + 1, task, refresh});
        taskListContent.Show(rows);
        constexpr int most = MiningTransportController::DailyTaskCount;
        // Shows what is left, not what is done: with one of the three claimed it reads "2/3".
        taskCountTmp.SetText(fmt::format("{}/{}", most - MiningTransportController::GetTodayHasClaimTaskCount(), most));
    }
};
REGISTER_FORM(MiningTransportPage);

}  // namespace
}  // namespace kelvrax
