// The mine's transports: three tasks at a time, each takes one slime away for hours and brings pickaxes. What is still
// out from other days takes places of this one.
#pragma once

#include "town/errands/Errands.h"

namespace kelvrax {

struct RewardsDto;

struct MiningTransportTaskDto : StoredRecord {
    static constexpr const char* Stored = "Vantor_GameMain_Scripts_MiningTransport_Dto_MiningTransportTaskDto";
    std::int32_t taskType = 0, taskQuality = 0;  // from 1
    std::int32_t taskState = ErrandState::Waiting;
    std::int64_t startTime = 0;     // the day it was made for
    std::int64_t dispatchTime = 0;  // Unix seconds
    std::int32_t rewardIronPickaxe = 0;
    std::int64_t durationSeconds = 0;
    std::string selectedSlimeId;
    FIELDS_AFTER(StoredRecord, taskType, taskQuality, taskState, startTime, dispatchTime, rewardIronPickaxe,
                 durationSeconds, selectedSlimeId)

    // How it looks and reads
    std::string Name() const;
    std::string Description() const;
    std::string Picture() const;
    std::string Frame() const;
};

struct TransportErrand {
    using Task = MiningTransportTaskDto;
    static constexpr auto State = &Task::taskState;
    static constexpr auto Day = &Task::startTime;
    static constexpr auto SentAt = &Task::dispatchTime;
    static constexpr auto Slimes = &Task::selectedSlimeId;
    static std::int64_t EndsAt(const Task& task) { return task.dispatchTime + task.durationSeconds; }
    static void Returned(Task&) {}
};
using Transports = Errands<TransportErrand>;

class MiningTransportController {
public:
    static constexpr int DailyTaskCount = 3;

    // Looks who is back, and makes what is missing. There are none before the mine was entered.
    static void CheckAndRefreshTodayTasks();
    static std::vector<MiningTransportTaskDto> FindTransportTasks();  // with those of today that were claimed
    static int GetTodayHasClaimTaskCount();

    static bool DispatchTransportTask(int taskId, int slimeId);
    static void CancelTransportTask(int taskId);  // one of an earlier day makes room for a new one
    static std::vector<RewardsDto> ClaimTaskReward(int taskId);

    static bool HasAvailableTaskOrReward();
};

}  // namespace kelvrax
