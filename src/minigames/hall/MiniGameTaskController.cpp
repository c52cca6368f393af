/*
 * Keeps the quests of the games in step with the run and with the server, and pays out what a
 * guild has earned together. RefreshGuildTaskInfo() is the one way in for guild quests: at start,
 * on entering a game and after a claim, it stores the server's code and the sorted answer in the
 * singleton, from which the dots and the task page read. A claim goes through guildTaskTrade,
 * whose handler GuildTaskClaimed() adds the goods to the grant. Donations take another path: the
 * server's count is turned into a quest event for whatever the quests haven't counted yet.
 */
#include "minigames/hall/MiniGameTaskController.h"

#include <list>

#include "data/TaskEnums.h"
#include "data/player/Dots.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/rewards/Trade.h"
#include "data/player/tasks/Deeds.h"
#include "data/player/tasks/QuestGate.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "framework/StartStep.h"
#include "framework/events/TaskRenewEventArgs.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {
namespace {

using engine::Task;

// One gate for each game, open for quests once the member has the game unlocked. A std::list
// builds the gates in place and doesn't move them as it grows.
const std::list<QuestGate> questGates = [] {
    std::list<QuestGate> all;
    for (const MiniGame& game : MiniGame::All())
        all.emplace_back(game.name, game.run, QuestGate::EachDay, MiniGame::QuestDays,
                         [&game] { return MemberDataManager::IsUnlocked(game.name); });
    return all;
}();

// The player's own quests and the guild's have separate dots, so that golf's page can mark its two
// tabs apart.
const std::list<Dot> questDots = [] {
    std::list<Dot> all;
    for (const MiniGame& game : MiniGame::All())
        all.emplace_back(game.DotName("tasks.own"),
                         [&game] { return game.Run().IsOn() && QuestController::HasReward(game.Quests()); });
    all.emplace_back("golf.tasks.guild", [] {
        return MiniGame::Get("golf").Run().IsOn() && MiniGameTaskController::CanReceiveRewardsTaskByGuild();
    });
    return all;
}();

// The place in the list: reached ones (0) can be taken and lead, those under way (1) follow, and
// whatever else there is comes last (2).
int PlaceOf(const MiniGameGuildTaskResp& task) {
    return task.status == QuestStatus::Reached ? 0 : task.status == QuestStatus::Going ? 1 : 2;
}

// What was donated before the game could count it. At once, as several answers tell it.
void SetTodayDonationCount(const MiniGame& game, std::int64_t count) {
    const std::string kind = std::string(game.name) + "GuildDonate";
    for (const QuestDto& quest : QuestController::Find(game.Quests())) {
        // A quest that is already at the server's count or beyond is left alone, so hearing the
        // same count twice adds nothing.
        if (quest.TaskEnum != kind || quest.NowCondition >= count) continue;
        // The event carries the difference, not the total: with 5 donated and 3 counted, it
        // reports 2.
        FireNow(TaskRenewEventArgs{
            .FireTaskConditionDtos = {{count - quest.NowCondition, rec::FromName<TaskEnums>(kind).value()}}});
    }
}

// Drops the code, for a caller that starts the request and doesn't wait for it.
Task<> AskForGuildTasks(const MiniGame* game) {
    co_await MiniGameTaskController::RefreshGuildTaskInfo(*game);
}

// Who has played in this run is told at home what the guild has reached.
Task<bool> LoadGuildTasks() {
    bool answered = true;
    for (const MiniGame& game : MiniGame::All()) {
        // Without Info() the player hasn't entered this run, and the server isn't asked.
        if (!game.hasGuilds || !game.Run().IsOn() || !game.Info()) continue;
        const int code = co_await MiniGameTaskController::RefreshGuildTaskInfo(game);
        // An error code from the server still counts as an answer; NoAnswer alone makes the step
        // fail. The wait stands on a line of its own, so one failure doesn't keep the remaining
        // games from being asked.
        answered = answered && code != Reply<Nothing>::NoAnswer;
    }
    co_return answered;
}
const StartStep guildQuests(StartTurn::Loads, "the guild's quests in mini-games", LoadGuildTasks);

// The amounts come from the request, while the answer just has to be non-empty. The key of game,
// run and quest lets a repeated answer give nothing more, yet the same quest can pay again in
// another run.
void GuildTaskClaimed(const ReceiveGuildTaskRewardReq& ask, const std::vector<MiniGameMaterialResp>& answer,
                      Grant& grant) {
    constexpr std::string_view Material = "mt.";
    const std::string run = MiniGame::Get(ask.miniGameEnum).Run().id;
    if (answer.empty() || !grant.IsFirst(fmt::format("{}.{}.{}", ask.miniGameEnum, run, ask.settingTaskId))) return;
    // Skips the three characters of the prefix: "mt.12" gives the id 12. ReceiveGuildRewards()
    // writes the codes in this form, and the two have to change together.
    for (const MiniGameMaterialReq& part : ask.editInfos)
        grant.Add(std::atoi(part.assetCode.c_str() + Material.size()), part.editNum);
}
const Trade guildTaskTrade(MiniGameApi::ReceiveGuildRewards, GuildTaskClaimed,
                           {.Action = "get", .Screen = "golf_window", .Source = "task_guild_golf", .Type = "material"});

}  // namespace

void MiniGameTaskController::Begin(const MiniGame& game) {
    Did(Deed::Login);
    // A missing count is read as 0, which reports nothing for a quest that stands at 0 or more.
    SetTodayDonationCount(game, game.info().todayDonationCount.value_or(0));
    if (game.hasGuilds) AskForGuildTasks(&game).Start();
}

std::vector<QuestDto> MiniGameTaskController::GetMiniGameDailyTask(const MiniGame& game) {
    std::vector<QuestDto> quests = QuestController::Find(game.Quests());
    // False sorts before true: quests whose ReceiveType is unset lead, then kinds that count days,
    // then done before undone. That third part is false for received quests, so they go on by
    // TaskId alone.
    std::ranges::stable_sort(quests, {}, [](const QuestDto& quest) {
        return std::tuple(quest.ReceiveType, !QuestGate::CountsDays(quest.TaskEnum),
                          !quest.ReceiveType && !quest.IsDone(), quest.TaskId);
    });
    return quests;
}

Task<int> MiniGameTaskController::RefreshGuildTaskInfo(const MiniGame& game) {
    const MiniGameName ask{game.name};
    const auto answer = co_await MiniGameApi::GetGolfGameTaskInfo(ask);
    Instance().GuildTasksCode = answer.Code();
    Fire(DotsChanged{});
    // On a failure the earlier GuildTasks stay as they are; GuildTasksCode tells readers that they
    // may be old.
    if (!answer) co_return answer.Code();
    GolfTaskInfoResp told = *answer;
    std::ranges::stable_sort(told.guildTasks, {},
                             [](const MiniGameGuildTaskResp& task) { return std::pair(PlaceOf(task), task.sequence); });
    SetTodayDonationCount(game, told.todayDonationCount);
    Instance().GuildTasks = std::move(told);
    co_return 0;
}

bool MiniGameTaskController::CanReceiveRewardsTaskByGuild() {
    const auto& told = Instance().GuildTasks;
    return told && std::ranges::count(told->guildTasks, +QuestStatus::Reached, &MiniGameGuildTaskResp::status) > 0;
}

// The task is taken by value, so it stays whole while RefreshGuildTaskInfo() replaces the stored
// list it may have come from.
Task<std::vector<RewardsDto>> MiniGameTaskController::ReceiveGuildRewards(const MiniGame& game,
                                                                          MiniGameGuildTaskResp task) {
    ReceiveGuildTaskRewardReq ask{.miniGameEnum = task.taskCategory, .settingTaskId = task.settingTaskId};
    const std::string code = fmt::format("TaskGuild.{}.{}.{}", task.taskCategory, game.Run().id, task.settingTaskId);
    for (const RewardsDto& reward : RewardUtil::Read(task.taskReward))
        ask.editInfos.push_back({code, reward.GetCount(), fmt::format("mt.{}", reward.Id()), game.name});
    const auto claimed = co_await guildTaskTrade(ask);
    constexpr int IsTaken = 633, HasChanged = 634;
    // Two answers mean that it was taken before: success with nothing in it, and the code 633.
    if (claimed ? claimed->empty() : claimed.Code() == IsTaken) ShowTip("Reward has been claimed!");
    if (claimed.Code() == HasChanged) ShowTip("The task status is outdated, please recheck it.");
    // Asked after failures too, since a refused claim suggests that the list on screen is out of
    // date.
    co_await RefreshGuildTaskInfo(game);
    co_return claimed.Rewards;
}

}  // namespace kelvrax
