// The slime expedition: how far the player's village has come, its tasks, and what each day has used up.
#pragma once

#include "data/player/Records.h"
#include "data/player/Value.h"

namespace kelvrax {

struct SlimeExpeditionInfoDto {
    std::int32_t GuideState = 0, HasClaimGuideReward = 0, HasClaimGuideCompleteReward = 0;
    std::int32_t ExpeditionLevel = 0;  // 0: it hasn't begun
    std::int64_t ExpeditionExp = 0;
    std::string UnlockData;  // the day it was first opened
    FIELDS(GuideState, HasClaimGuideReward, HasClaimGuideCompleteReward, ExpeditionLevel, ExpeditionExp, UnlockData)
};
inline const Value<SlimeExpeditionInfoDto> SlimeExpeditionInfo{"slime.expedition.info"};

struct SlimeExpeditionDayInfoDto : StoredRecord {
    static constexpr const char* Stored = "GameMain_Scripts_Data_SlimeExpedition_Dto_SlimeExpeditionDayInfoDto";
    std::int64_t FreeRefreshResetDate = 0;  // the day, as Unix seconds of its begin
    std::int32_t FreeRefreshUsedCount = 0, CreateTaskCount = 0, CompletedTaskCount = 0;
    FIELDS_AFTER(StoredRecord, FreeRefreshResetDate, FreeRefreshUsedCount, CreateTaskCount, CompletedTaskCount)
};
using SlimeExpeditionDays = Records<&SlimeExpeditionDayInfoDto::FreeRefreshResetDate>;

struct SlimeExpeditionTaskDto : StoredRecord {
    static constexpr const char* Stored = "GameMain_Scripts_Data_SlimeExpedition_Dto_SlimeExpeditionTaskDto";
    enum State { Created, Dispatched, Finished, Claimed, Discarded };
    enum Success { Undecided, Good, Great, Super };

    std::int32_t TaskLevelId = 0, TaskConfigId = 0, TaskState = Created, TaskPosIndex = 0;
    std::int64_t StartTime = 0;                  // the day it belongs to
    std::int64_t DispatchTime = 0, EndTime = 0;  // Unix seconds
    std::string Rewards, SelectedSlimes, Elements;
    std::int32_t SuccessType = Undecided, HasPrivilege = 0;
    FIELDS_AFTER(StoredRecord, TaskLevelId, TaskConfigId, TaskState, TaskPosIndex, StartTime, DispatchTime, EndTime,
                 Rewards, SelectedSlimes, Elements, SuccessType, HasPrivilege)

    bool IsGuideTask = false;  // made for the tutorial and never stored
    NOT_FIELDS(IsGuideTask)
};
using SlimeExpeditionTasks = Collection<SlimeExpeditionTaskDto>;

}  // namespace kelvrax
