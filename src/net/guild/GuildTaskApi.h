// The quests that a guild's members do in a week, with the chests that their points open.
#pragma once

#include "net/Endpoint.h"
#include "net/MiniGameTasks.h"

namespace kelvrax {

struct TaskGuildExtraRewardDto {
    std::optional<std::int64_t> chestId;
    std::optional<std::int32_t> point;  // at which it opens
    std::string reward;
    std::optional<std::int32_t> status;  // of QuestStatus
    FIELDS(chestId, point, reward, status)
};

struct GuildQuestPanelResp {
    std::optional<std::int64_t> nextRefreshTime;
    std::optional<std::int64_t> weekCycleId;  // what is reported and claimed belongs to it
    std::optional<std::int64_t> extraReward;  // points so far
    std::vector<MiniGameGuildTaskResp> taskList;
    std::vector<TaskGuildExtraRewardDto> extraRewardDtoList;
    std::vector<MiniGameMaterialResp> memberAssetInfoList;
    FIELDS(nextRefreshTime, weekCycleId, extraReward, taskList, extraRewardDtoList, memberAssetInfoList)
};

struct GuildQuestReportProgressResp : GuildQuestPanelResp {
    std::optional<std::int32_t> code;
    FIELDS_AFTER(GuildQuestPanelResp, code)
};

struct GuildQuestReceivePanelResp : GuildQuestPanelResp {
    std::optional<std::int32_t> code;
    std::vector<std::int64_t> receiveIdList;
    FIELDS_AFTER(GuildQuestPanelResp, code, receiveIdList)
};

struct AddProgressDto {
    std::int64_t addProgress = 0;
    std::int32_t count = 0;    // rises with each step of a kind, so none counts twice
    std::string taskEnumName;  // of TaskEnums
    FIELDS(addProgress, count, taskEnumName)
};

struct AddQuestProgressReqDto {
    std::int64_t weekCycleId = 0;
    std::string taskCategory;
    std::vector<AddProgressDto> taskList;  // not confirmed yet, the oldest first
    FIELDS(weekCycleId, taskCategory, taskList)
};

struct ReceiveGuildTaskRewardReqDto {
    std::int64_t weekCycleId = 0;
    std::string taskCategory;
    std::vector<std::int64_t> settingTaskIdList;
    std::vector<MiniGameMaterialReq> editInfos;
    FIELDS(weekCycleId, taskCategory, settingTaskIdList, editInfos)
};

struct ReceiveGuildTaskExtraRewardReqDto {
    std::string taskCategory;
    std::int64_t weekCycleId = 0;
    std::vector<std::int64_t> chestIdList;
    std::vector<MiniGameMaterialReq> editInfos;
    FIELDS(taskCategory, weekCycleId, chestIdList, editInfos)
};

struct GuildQuestAsk {
    std::string taskCategory, channel;
    FIELDS(taskCategory, channel)
};

namespace GuildTaskApi {

inline constexpr Endpoint<GuildQuestAsk, GuildQuestPanelResp> GetGuildQuestPanel{"/guildTask/getGuildQuestPanel"};
inline constexpr Endpoint<AddQuestProgressReqDto, GuildQuestReportProgressResp> ReportGuildQuestProgressBatch{
    "/guildTask/reportGuildQuestProgressBatch", Encrypted};
inline constexpr Endpoint<ReceiveGuildTaskRewardReqDto, GuildQuestReceivePanelResp> ClaimGuildQuestTaskReward{
    "/guildTask/claimGuildQuestTaskReward", Encrypted};
inline constexpr Endpoint<ReceiveGuildTaskExtraRewardReqDto, GuildQuestReceivePanelResp> ClaimGuildQuestChestReward{
    "/guildTask/claimGuildQuestChestReward", Encrypted};

}  // namespace GuildTaskApi

}  // namespace kelvrax
