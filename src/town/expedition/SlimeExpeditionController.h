// The rules of the slime expedition: each server day has its tasks, slimes are sent on them and come back hours later,
// and what they bring also raises the bastion that sends them.
#pragma once

#include "data/player/expedition/SlimeExpedition.h"
#include "engine/motion/Task.h"
#include "town/errands/Errands.h"
#include "town/expedition/DataSlimeExpedition.h"

namespace kelvrax {

struct RewardsDto;

struct ExpeditionErrand {
    using Task = SlimeExpeditionTaskDto;
    static constexpr auto State = &Task::TaskState;
    static constexpr auto Day = &Task::StartTime;
    static constexpr auto SentAt = &Task::DispatchTime;
    static constexpr auto Slimes = &Task::SelectedSlimes;
    static std::int64_t EndsAt(const Task& task);
    static void Returned(Task& task);
};
using Expeditions = Errands<ExpeditionErrand>;

class SlimeExpeditionController {
public:
    static constexpr int FreeRefreshCount = 2;      // of a day's tasks, for an advert each
    static constexpr int OpenBoxMaterialCount = 6;  // maps
    static constexpr int GuideSlime = 104;
    static constexpr const char* GuideReward = "1007&1";  // an hour of coins
    static constexpr const char* GuideCompletedReward = "104&1&Slime";

    static bool IsOpen();

    // Begins a new day, looks who has come back, and adds the tasks that the day still has to give. Whatever may have
    // changed any of it calls this; it does nothing twice.
    static void CheckAndResetSlimeExpedition();
    static const SlimeExpeditionDayInfoDto& Today();
    static bool HasRedPoint();
    static bool HasCanDispatchTask();

    static int GetTaskCountByPrivilege(int taskCount);
    static int GetAllTaskCountByExpeditionLevel();
    static float GetTaskTimeConsumingByPrivilege(float hours);

    static bool DoDispatchTask(int taskId, const std::vector<int>& slimes);
    static void DoRecallTask(int taskId);
    static void DoDiscardTask(int taskId);
    static void DoADRefreshTaskData();  // other tasks in place of those that wait

    struct Claimed {
        std::vector<RewardsDto> rewards;  // none: there was nothing to claim
        int successType = 0;
    };
    static Claimed DoTaskItemClaimReward(int taskId);

    // The player's first task is made for the guide, who pays for it and for having listened. What wasn't taken because
    // the game was closed meanwhile is paid later.
    static SlimeExpeditionTaskDto MakeGuideTask();
    static void SetGuideState();
    static std::vector<RewardsDto> DoTaskItemClaimRewardGuidie(const SlimeExpeditionTaskDto& task);
    static std::vector<RewardsDto> DoClaimGuidieCompletedRewardsDtos();
    static void CheckGuideRewards();

    static engine::Task<std::vector<RewardsDto>> DoOpenBoxClaimReward();  // none: it couldn't be paid

    static void CheckAndSetExpeditionLevel(SlimeExpeditionInfoDto& info, std::int64_t exp);

    // The best slimes that are here, all of different elements; none: there aren't enough.
    static std::vector<int> AutoSelectTowerIds(const SlimeExpeditionTaskDto& task);
};

}  // namespace kelvrax
