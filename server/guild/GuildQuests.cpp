// Each member's quests of the week. A step that has been counted isn't counted again, however often it is told.
#include "net/guild/GuildTaskApi.h"
#include "server/Restored.h"
#include "server/Serve.h"
#include "server/guild/GuildCoins.h"
#include "server/guild/Guilds.h"

namespace kelvrax::server {
namespace {

constexpr const char* QuestWeek = "guildQuests";
const Restored quests(QuestWeek);

// What one member has done in one week. It counts only as long as id is the week asked for;
// ThisWeek puts an empty one in its place otherwise.
struct Week {
    std::int64_t id = 0;
    std::map<std::string, std::int64_t> done;       // by kind
    std::map<std::string, std::int32_t> told;       // the last step of a kind
    std::vector<std::int64_t> claimed, openChests;  // quests; chests
    FIELDS(id, done, told, claimed, openChests)
};

// The panel as configured, with nothing of the player in it. Panel fills in progress and status.
GuildQuestReceivePanelResp Configured(Caller& caller) {
    return caller.Configured<GuildQuestReceivePanelResp>("guildTask.getGuildQuestPanel");
}

// The kind that a quest counts stands in its configuration, in place of how far it is.
const std::map<std::int64_t, std::string>& Kinds() {
    // Read at the first call and kept as long as the server runs, so a change of this
    // configuration needs a restart.
    static const auto kinds =
        rec::FromJson<std::map<std::int64_t, std::string>>(Configuration::Answer("../guildQuests", {}));
    return kinds;
}

// Nothing has to run when a week ends: a stored week with another id is simply not used, and the
// next Store writes over it. Rewards not taken by then are gone.
Week ThisWeek(Caller& caller, std::int64_t id) {
    auto week = caller.Load<Week>(QuestWeek);
    return week.id == id ? week : Week{.id = id};
}

// Quests come before chests, because the chests depend on the points that claimed quests add up
// to. Nothing is stored here, so callers may use it before and after a change.
GuildQuestReceivePanelResp Panel(Caller& caller, const Week& week) {
    GuildQuestReceivePanelResp panel = Configured(caller);
    std::int64_t points = 0;
    for (MiniGameGuildTaskResp& task : panel.taskList) {
        // at() throws for a quest without a kind, so each configured quest needs an entry in
        // Kinds().
        const auto done = week.done.find(Kinds().at(task.settingTaskId));
        // Never shown beyond the goal: 7 steps of 5 appear as 5. Several quests may count the same
        // kind, each against its own goal.
        task.condition = std::min(done == week.done.end() ? 0 : done->second, task.taskCondition);
        const bool isClaimed = std::ranges::count(week.claimed, task.settingTaskId) > 0;
        task.status = isClaimed                              ? QuestStatus::Claimed
                      : task.condition >= task.taskCondition ? QuestStatus::Reached
                                                             : QuestStatus::Going;
        // Reaching a quest isn't enough, its reward must be taken. Two claimed quests with 20 and
        // 30 give 50 points, which reach a chest at 50 but not one at 60.
        if (isClaimed) points += task.extraReward;
    }
    // Each configured chest must have an id and points, as both are read without a check.
    for (TaskGuildExtraRewardDto& chest : panel.extraRewardDtoList)
        chest.status = std::ranges::count(week.openChests, *chest.chestId) ? QuestStatus::Claimed
                       : points >= *chest.point                            ? QuestStatus::Reached
                                                                           : QuestStatus::Going;
    panel.extraReward = points;
    panel.code = 0;
    return panel;
}

GuildQuestPanelResp ShowQuests(Caller& caller, const GuildQuestAsk&) {
    Guilds(caller).Own();
    return Panel(caller, ThisWeek(caller, *Configured(caller).weekCycleId));
}

// The game reports steps with a running count for each kind. The answer is the panel after
// counting, also when nothing was counted.
GuildQuestReportProgressResp Count(Caller& caller, const AddQuestProgressReqDto& ask) {
    Guilds(caller).Own();
    Week week = ThisWeek(caller, *Configured(caller).weekCycleId);
    // A report for another week is dropped, so late steps don't count towards the new one.
    if (ask.weekCycleId == week.id) {
        for (const AddProgressDto& step : ask.taskList) {
            std::int32_t& last = week.told[step.taskEnumName];
            // With 3 as the last count told, a repeated 3 is passed over and 4 is added. A new
            // kind starts from 0, so its first count must be at least 1. A step that adds nothing
            // doesn't move the last count either.
            if (step.count <= last || step.addProgress < 1) continue;
            last = step.count;
            week.done[step.taskEnumName] += step.addProgress;
        }
        caller.Store(QuestWeek, week);
    }
    GuildQuestReportProgressResp answer;
    // Only the part that both answers share is filled from the panel.
    static_cast<GuildQuestPanelResp&>(answer) = Panel(caller, week);
    return answer;
}

GuildQuestReceivePanelResp ClaimQuests(Caller& caller, const ReceiveGuildTaskRewardReqDto& ask) {
    Guilds(caller).Own();
    Week week = ThisWeek(caller, ask.weekCycleId);
    const GuildQuestReceivePanelResp before = Panel(caller, week);
    // The panel bears the configured week, whatever week was asked for. This stands before the
    // loop, so nothing of a past week is paid.
    if (before.weekCycleId != ask.weekCycleId) throw Refusal(GuildCode::QuestsOver, "Their week is over");
    for (const std::int64_t id : ask.settingTaskIdList) {
        const auto task = std::ranges::find(before.taskList, id, &MiniGameGuildTaskResp::settingTaskId);
        if (task == before.taskList.end() || task->status != QuestStatus::Reached)
            throw Refusal(GuildCode::TakenBefore, "There is nothing to take for quest " + std::to_string(id));
        week.claimed.push_back(id);
        // Week and quest are in the code, so the same quest has another code next week. Of the
        // reward only guild coins are paid here.
        PayGuildCoins(caller, task->taskReward, fmt::format("guildQuest.{}.{}", week.id, id));
    }
    caller.Store(QuestWeek, week);
    return Panel(caller, week);
}

// Goes like ClaimQuests, with chests. Their points come from claimed quests, so the quests have to
// be claimed in an earlier call.
GuildQuestReceivePanelResp OpenChests(Caller& caller, const ReceiveGuildTaskExtraRewardReqDto& ask) {
    Guilds(caller).Own();
    Week week = ThisWeek(caller, ask.weekCycleId);
    const GuildQuestReceivePanelResp before = Panel(caller, week);
    if (before.weekCycleId != ask.weekCycleId) throw Refusal(GuildCode::QuestsOver, "Their week is over");
    for (const std::int64_t id : ask.chestIdList) {
        // The chest's id is optional in the configuration, so the one searched for is wrapped to
        // compare with it.
        const auto chest =
            std::ranges::find(before.extraRewardDtoList, std::optional(id), &TaskGuildExtraRewardDto::chestId);
        if (chest == before.extraRewardDtoList.end() || chest->status != QuestStatus::Reached)
            throw Refusal(GuildCode::TakenBefore, "Chest " + std::to_string(id) + " can't be opened");
        week.openChests.push_back(id);
        PayGuildCoins(caller, chest->reward, fmt::format("guildChest.{}.{}", week.id, id));
    }
    caller.Store(QuestWeek, week);
    return Panel(caller, week);
}

// Sets the mark that something is waiting to be taken, be it a quest or a chest. It speaks of the
// caller's own quests: the guild handed in isn't read.
void ShowQuestNews(Caller& caller, const Guild&, GuildDetailDto& detail) {
    const GuildQuestReceivePanelResp panel = Panel(caller, ThisWeek(caller, *Configured(caller).weekCycleId));
    const auto reached = [](const auto& one) { return one.status == QuestStatus::Reached; };
    detail.guildQuestTask =
        std::ranges::any_of(panel.taskList, reached) || std::ranges::any_of(panel.extraRewardDtoList, reached);
}
REGISTER_GUILD_DETAIL(ShowQuestNews);

const Serve questServing[] = {{GuildTaskApi::GetGuildQuestPanel, ShowQuests},
                              {GuildTaskApi::ReportGuildQuestProgressBatch, Count},
                              {GuildTaskApi::ClaimGuildQuestTaskReward, ClaimQuests},
                              {GuildTaskApi::ClaimGuildQuestChestReward, OpenChests}};

}  // namespace
}  // namespace kelvrax::server
