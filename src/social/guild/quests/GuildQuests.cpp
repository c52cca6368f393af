/*
 * Holds the week's quest panel and turns the player's deeds into stored reports for the server.
 * Events reach ReportGuildQuestProgress, which stores a numbered report; SendReports sends the
 * stored ones as a batch and deletes them once an answer has come. Every new panel, whether asked
 * for, claimed or returned for a batch, passes through UpdateGuildQuestPanelResp, which first
 * switches the stored week, then sorts and publishes it. KeepUp runs regularly and either renews
 * an outdated panel or sends what is left.
 */
#include "social/guild/quests/GuildQuests.h"

#include "data/EnumMaterial.h"
#include "data/TaskEnums.h"
#include "data/player/Collection.h"
#include "data/player/Dots.h"
#include "data/player/Value.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/RewardUtil.h"
#include "engine/app/Events.h"
#include "framework/CrossDayComponent.h"
#include "framework/PlayerWork.h"
#include "framework/ServerTimeComponent.h"
#include "framework/StartStep.h"
#include "framework/events/TaskRenewEventArgs.h"
#include "framework/storage/StoreNowOrLater.h"
#include "guild/GuildControl.h"
#include "guild/GuildEvents.h"

namespace kelvrax {
namespace {

using Reports = Collection<RemoteTaskRecord>;

constexpr Value<std::int64_t> LastCycle{"guild.quest.cycle"};
constexpr Value<int> Reported{"GuildQuest"};  // how often, by the rest of the deed's name

// Cuts the ten characters of the category: GuildQuestTotalUseGem becomes TotalUseGem. The name
// must be at least as long as the category, or substr throws.
std::string_view DeedOf(std::string_view taskEnumName) {
    return taskEnumName.substr(std::string_view(GuildTaskController::Category).size());
}

Task<> Renew() {
    co_await GuildTaskController::GetGuildQuestPanel();
}

// Deeds that the guild's quests count have kinds of their own; spent gems are theirs alone.
class GuildQuestEar : public engine::Singleton<GuildQuestEar> {
    engine::Subscription progress_ = engine::Events::Subscribe<TaskRenewEventArgs>([](const TaskRenewEventArgs& now) {
        for (const FireTaskConditionDto& done : now.FireTaskConditionDtos) {
            const std::string_view kind = rec::NameOf(done.taskEnum);
            if (kind.starts_with(GuildTaskController::Category))
                GuildTaskController::ReportGuildQuestProgress(std::string(kind), done.condition);
        }
    });
    engine::Subscription gems_ =
        engine::Events::Subscribe<MaterialFlowEventArgs>([](const MaterialFlowEventArgs& flow) {
            // Spending arrives as a negative change, so 30 spent gems come as -30 and are reported
            // as 30. Gains are ignored.
            if (flow.MaterialId == EnumMaterial::gem && flow.ChangedCount < 0)
                GuildTaskController::ReportGuildQuestProgress("GuildQuestTotalUseGem", -flow.ChangedCount);
        });
    engine::Subscription joins_ = engine::Events::Subscribe<JoinGuildEventArgs>([](const auto&) { Renew().Start(); });
    // Without a panel the cycle is 0, which also stops new reports and their sending.
    engine::Subscription leaves_ = engine::Events::Subscribe<LeaveGuildEventArgs>(
        [](const auto&) { GuildTaskController::Instance().panel.reset(); });
};

// A new week has quests of its own, which count also before anybody looks at them.
void KeepUp() {
    const std::int64_t now = ServerTimeComponent::GetMillisecondTimestamp();
    const auto& panel = GuildTaskController::Instance().panel;
    // A panel without a refresh time counts as current, since now isn't less than itself. With no
    // panel at all, one is requested only for a member of a guild.
    if (panel ? panel->nextRefreshTime.value_or(now) < now : GuildControl::GuildId() > 0)
        Renew().Start();
    else
        GuildTaskController::ReportDeepRetry();
}

Task<> Load() {
    GuildQuestEar::Instance();  // also for who finds a guild later today
    CrossDayComponent::Instance().AddCrossDayAction("guild quests", KeepUp);
    if (GuildControl::Instance().GuildDetail) co_await GuildTaskController::GetGuildQuestPanel();
}
const StartStep load(StartTurn::Loads, "the guild's quests", Load);

const bool keepingUp = PlayerWork::Add([waited = 0.0f](engine::FrameTime frame) mutable {
    constexpr float Pause = 30;  // s
    // The sum lives in the lambda between frames, so KeepUp runs at most once in 30 seconds of
    // real time.
    if ((waited += frame.real) < Pause) return;
    waited = 0;
    KeepUp();
});

const Dot quests("guild.quests", GuildTaskController::CanReceiveRewardsTaskByGuild);

// What can be taken, then what goes on, then what was taken.
int Turn(std::int32_t status) {
    return status == QuestStatus::Reached ? 0 : status == QuestStatus::Going ? 1 : 2;
}

// A new week counts from the start, and takes no reports of the old one.
void BeginCycle(std::int64_t cycle) {
    StoreNowOrLater([cycle] {
        const std::optional<std::int64_t> last = LastCycle.Find();
        // A cycle of 0 with nothing stored also ends here, so a panel without a cycle isn't noted
        // as the first one.
        if (last.value_or(0) == cycle) return;
        // On the first cycle ever there is no older week to clear away.
        if (!last) return LastCycle.Set(cycle);
        Reports::RemoveIf([&](const RemoteTaskRecord& report) { return report.WeekCycleId != cycle; });
        // Clears the counters of all kinds between these two enum values, so that Count starts
        // from 1 again. A new quest kind has to lie within this range, or its count would run on
        // into the next week.
        for (auto kind = static_cast<int>(TaskEnums::GuildQuestTotalKillBosses);
             kind <= static_cast<int>(TaskEnums::GuildQuestArtifactChestsOpenPack); ++kind)
            Reported.Remove(DeedOf(rec::NameOf(static_cast<TaskEnums>(kind))));
        LastCycle.Set(cycle);
    });
}

}  // namespace

std::int64_t GuildTaskController::GetCycleId() {
    // 0 means that no cycle is known; reporting and sending both stop on it.
    return Instance().panel ? Instance().panel->weekCycleId.value_or(0) : 0;
}

Task<int> GuildTaskController::GetGuildQuestPanel() {
    GuildQuestAsk ask = GuildControl::Asked<GuildQuestAsk>();
    ask.taskCategory = Category;
    const auto answer = co_await GuildTaskApi::GetGuildQuestPanel(ask);
    // After a failure the old panel stays, and the caller learns of it from the code.
    if (answer) UpdateGuildQuestPanelResp(*answer);
    co_return answer.Code();
}

void GuildTaskController::UpdateGuildQuestPanelResp(GuildQuestPanelResp panel) {
    BeginCycle(panel.weekCycleId.value_or(0));
    // Status goes before sequence: a reached quest with sequence 9 stands above a running one with
    // sequence 1.
    std::ranges::stable_sort(panel.taskList, {}, [](const MiniGameGuildTaskResp& task) {
        return std::pair(Turn(task.status), task.sequence);
    });
    // The form relies on this order for its bar and for finding the next chest. A chest without
    // points sorts first.
    std::ranges::stable_sort(panel.extraRewardDtoList, {}, &TaskGuildExtraRewardDto::point);
    Instance().panel = std::move(panel);
    // Fired only after the panel is in place, as the listeners read it from the instance.
    Fire(RefreshGuildTaskTipEventArgs{Category, GuildRaidTaskState::Rfresh});
    Fire(DotsChanged{});
}

void GuildTaskController::ReportGuildQuestProgress(const std::string& taskEnumName, std::int64_t addProgress) {
    const std::int64_t cycle = GetCycleId(), now = ServerTimeComponent::GetMillisecondTimestamp();
    // A deed without a known cycle, or with no progress, is dropped rather than stored.
    if (cycle == 0 || addProgress < 1) return;
    StoreNowOrLater([=] {
        if (LastCycle.Get() != cycle) return;  // its week has ended meanwhile
        RemoteTaskRecord report;
        report.WeekCycleId = cycle;
        report.TaskCategory = Category;
        report.TaskEnumName = taskEnumName;
        report.AddProgress = addProgress;
        // Numbers the reports of one kind within the week: after two stored deeds, the third gets
        // 3.
        report.Count = Reported.Get(DeedOf(taskEnumName)) + 1;
        Reported.Set(DeedOf(taskEnumName), report.Count);
        report.CreateTime = now;
        Reports::Add(std::move(report));
        // Sending waits for the commit, so that the new report is already among the stored ones.
        DBComponent::AfterCommit(ReportDeepRetry);
    });
}

void GuildTaskController::ReportDeepRetry() {
    if (GetCycleId() != 0 && !Reports::All().empty() && !Instance().sending_) SendReports().Start();
}

Task<> GuildTaskController::SendReports() {
    AddQuestProgressReqDto ask{.weekCycleId = GetCycleId(), .taskCategory = Category};
    std::set<int> sent;
    for (const auto& [id, report] : Reports::All()) {
        if (report.WeekCycleId != ask.weekCycleId) continue;  // it goes as soon as the new week can be stored
        ask.taskList.push_back({report.AddProgress, report.Count, report.TaskEnumName});
        sent.insert(id);
    }
    if (sent.empty()) co_return;
    // Keeps a second batch with the same reports from starting while this one is under way.
    Instance().sending_ = true;
    // Reports of one kind thus go in the order in which they were counted.
    std::ranges::stable_sort(ask.taskList, {}, &AddProgressDto::count);
    const auto answer = co_await GuildTaskApi::ReportGuildQuestProgressBatch(ask);
    // Reset before the answer is examined, so that a failed batch can be tried again. Its reports
    // stay stored until then.
    Instance().sending_ = false;
    if (!answer) co_return;
    PlayerWork::GoOn([&] {
        // Removes by id, so reports added during the request remain for the next batch.
        Reports::RemoveIf([&](const RemoteTaskRecord& report) { return sent.contains(report._id); });
        UpdateGuildQuestPanelResp(*answer);
    });
    ReportDeepRetry();  // what has happened meanwhile
}

bool GuildTaskController::CanReceiveRewardsTaskByGuild() {
    const auto& guild = GuildControl::Instance().GuildDetail;
    const auto& known = Instance().panel;
    if (!guild) return false;
    // Until a panel is known, the flag in the guild's details decides.
    if (!known) return guild->guildQuestTask == 1;
    return std::ranges::count(known->taskList, QuestStatus::Reached, &MiniGameGuildTaskResp::status) > 0 ||
           std::ranges::count(known->extraRewardDtoList, std::optional<std::int32_t>(QuestStatus::Reached),
                              &TaskGuildExtraRewardDto::status) > 0;
}

QuestDto GuildTaskController::ToQuest(const MiniGameGuildTaskResp& task) {
    // A quest still going is shown at least one short of its goal: with 10 of 10 but not yet
    // marked as reached, it reads 9 of 10. In any other status the goal is shown as met.
    QuestDto quest{.TaskId = static_cast<int>(task.settingTaskId),
                   .TaskName = task.taskName,
                   .NowCondition = task.status == QuestStatus::Going ? std::min(task.condition, task.taskCondition - 1)
                                                                     : task.taskCondition,
                   .TotalCondition = task.taskCondition,
                   .RewardsDtos = RewardUtil::Read(task.taskReward),
                   .ReceiveType = task.status == QuestStatus::Claimed,
                   .GoNowCategory = task.goNowCategory};
    // The guild points are no part of taskReward, so they are added here, in front of the other
    // rewards.
    if (task.extraReward > 0) {
        const int points = EnumMaterial::GuildTaskPoint;
        quest.RewardsDtos.insert(quest.RewardsDtos.begin(),
                                 RewardUtil::Read(fmt::format("{}&{}", points, task.extraReward)).front());
    }
    return quest;
}

}  // namespace kelvrax
