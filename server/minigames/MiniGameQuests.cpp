// What a guild does together while a game runs: it donates. Each member takes the rewards once; the game gives them.
#include "net/minigames/MiniGameTaskApi.h"
#include "server/Assets.h"
#include "server/Calendar.h"
#include "server/Restored.h"
#include "server/Serve.h"
#include "server/guild/Guilds.h"
#include "server/minigames/MiniGames.h"

namespace kelvrax::server {
namespace {

constexpr const char* Claimed = "miniGameGuildQuests";  // ids, by run
const Restored quests(Claimed);
constexpr int NoGuild = 1, TakenBefore = 633, NotYet = 634;

// Both showing and claiming go through here, so a quest can be claimed exactly when it is shown as
// reached. An unknown game is refused by Named before anything else is read.
GolfTaskInfoResp GuildQuests(Caller& caller, const std::string& game) {
    const std::string track = MiniGames::Named(game).run;
    auto info = caller.Configured<GolfTaskInfoResp>("miniGameTask.getGolfGameTaskInfo", {}, {{"miniGameEnum", game}});
    info.todayDonationCount = Guilds::DonationsToday(caller);
    // Without a guild the list is emptied, so a claim finds no quest and is refused as not yet
    // done.
    if (Guilds::Of(caller.AllState(), caller.Member().id) == 0) {
        info.guildStatus = NoGuild;
        info.guildTasks.clear();
        return info;
    }
    info.guildStatus = 0;
    const Guilds guilds(caller);
    // What counts is what the guild gave in the week in which the current run started.
    const int given = guilds.GivenIn(guilds.Own(), Guilds::WeekOf(Calendar::Get().Current(track, caller.Now()).start));
    const auto claimed = caller.Load<std::vector<std::int64_t>>(Claimed, MiniGames::RunKey(caller, track));
    for (MiniGameGuildTaskResp& task : info.guildTasks) {
        // Progress is capped at the goal: 70 given for a goal of 50 shows 50. The status compares
        // the uncapped number, and having been claimed goes before having been reached.
        task.condition = std::min<std::int64_t>(given, task.taskCondition);
        task.status = std::ranges::count(claimed, task.settingTaskId) ? QuestStatus::Claimed
                      : given >= task.taskCondition                   ? QuestStatus::Reached
                                                                      : QuestStatus::Going;
    }
    return info;
}

GolfTaskInfoResp ShowGuildQuests(Caller& caller, const MiniGameName& ask) {
    return GuildQuests(caller, ask.miniGameEnum);
}

// Records the claim but grants nothing: the balances in the answer are what is owned now plus what
// was asked for.
std::vector<MiniGameMaterialResp> ClaimGuildQuest(Caller& caller, const ReceiveGuildTaskRewardReq& ask) {
    const std::vector<MiniGameGuildTaskResp> tasks = GuildQuests(caller, ask.miniGameEnum).guildTasks;
    const auto task = std::ranges::find(tasks, ask.settingTaskId, &MiniGameGuildTaskResp::settingTaskId);
    if (task == tasks.end() || task->status == QuestStatus::Going) throw Refusal(NotYet, "This isn't done");
    if (task->status == QuestStatus::Claimed) throw Refusal(TakenBefore, "This was taken before");
    std::string asked;
    std::vector<MiniGameMaterialResp> materials;
    for (const MiniGameMaterialReq& part : ask.editInfos) {
        // Rebuilds the reward text from the request, without the "mt." of the codes: 10 of "mt.5"
        // and 2 of "mt.7" give "5&10#7&2". It must equal the configured text, the order included.
        asked += fmt::format("{}{}&{}", asked.empty() ? "" : "#", part.assetCode.substr(3), part.editNum);
        materials.push_back({part.assetCode, Assets::Get(caller, part.assetCode).leftInTime + part.editNum, {}});
    }
    if (asked != task->taskReward) throw Refusal(400, "This quest brings something else");
    const std::string run = MiniGames::RunKey(caller, MiniGames::Named(ask.miniGameEnum).run);
    // Written only after all checks, so a refused claim leaves the quest open.
    auto claimed = caller.Load<std::vector<std::int64_t>>(Claimed, run);
    claimed.push_back(task->settingTaskId);
    caller.Store(Claimed, claimed, run);
    return materials;
}

const Serve guildQuestServing[] = {{MiniGameApi::GetGolfGameTaskInfo, ShowGuildQuests},
                                   {MiniGameApi::ReceiveGuildRewards, ClaimGuildQuest}};

}  // namespace
}  // namespace kelvrax::server
