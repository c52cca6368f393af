// The quests of a game: other ones each day, which QuestController knows by game.Quests(), and in golf those that the
// player's guild does together and the server counts.
#pragma once

#include "minigames/hall/MiniGame.h"
#include "net/minigames/MiniGameTaskApi.h"

namespace kelvrax {

class MiniGameTaskController : public engine::Singleton<MiniGameTaskController> {
public:
    static void Begin(const MiniGame& game);  // the player comes in: what counts without the game is told
    static std::vector<QuestDto> GetMiniGameDailyTask(const MiniGame& game);  // in the order of their list

    // What the server told last of the guild's, those first that can be taken.
    std::optional<GolfTaskInfoResp> GuildTasks;
    int GuildTasksCode = 0;  // of its last answer: when it isn't 0, those may be old
    static engine::Task<int> RefreshGuildTaskInfo(const MiniGame& game);  // the server's code
    static bool CanReceiveRewardsTaskByGuild();
    // Takes its reward: what was given.
    static engine::Task<std::vector<RewardsDto>> ReceiveGuildRewards(const MiniGame& game, MiniGameGuildTaskResp task);
};

}  // namespace kelvrax
