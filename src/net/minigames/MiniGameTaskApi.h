// The quests of a game that a guild does together.
#pragma once

#include "net/MiniGameTasks.h"
#include "net/minigames/MiniGameApi.h"

namespace kelvrax {

struct GolfTaskInfoResp {
    std::int32_t guildStatus = 0;  // 1: the player is in no guild
    std::vector<MiniGameGuildTaskResp> guildTasks;
    std::int32_t todayDonationCount = 0;
    FIELDS(guildStatus, guildTasks, todayDonationCount)
};

struct ReceiveGuildTaskRewardReq {
    std::string miniGameEnum;
    std::int64_t settingTaskId = 0;
    std::vector<MiniGameMaterialReq> editInfos;
    FIELDS(miniGameEnum, settingTaskId, editInfos)
};

struct MiniGameName {
    std::string miniGameEnum;
    FIELDS(miniGameEnum)
};

namespace MiniGameApi {

inline constexpr Endpoint<MiniGameName, GolfTaskInfoResp> GetGolfGameTaskInfo{"/miniGameTask/getGolfGameTaskInfo"};
inline constexpr Endpoint<ReceiveGuildTaskRewardReq, std::vector<MiniGameMaterialResp>> ReceiveGuildRewards{
    "/miniGameTask/receiveGuildRewards", Encrypted};

}  // namespace MiniGameApi
}  // namespace kelvrax
