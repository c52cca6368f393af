// Tasks, their plans and boxes, achievements, and the seven-day event.
// content/tables/schema.tsv says what each column means.
#pragma once

#include "engine/record/Record.h"

namespace kelvrax {

// TaskCondition has 64 bits, so targets above 2,147,483,647 fit; copying one into an int could cut
// it. DRSettingDragonGuide has a column of the same name that is text.
struct DRSettingTask {
    int Id = 0;
    std::string TaskCategory, TaskEnumName, TaskEnumDesr;
    std::int64_t TaskCondition = 0;
    std::string TaskReward, TaskName, TaskDesr, GoNowCategory;
    FIELDS(Id, TaskCategory, TaskEnumName, TaskEnumDesr, TaskCondition, TaskReward, TaskName, TaskDesr, GoNowCategory)
};

// TaskEnumNames and TaskIds are plain strings, so a plan's tasks have to be parsed out before they
// can be looked up.
struct DRSettingTaskPlan {
    int Id = 0;
    std::string TaskCategory, UnlockType, UnlockParam;
    int Priority = 0;
    std::string TaskEnumNames, TaskIds;
    FIELDS(Id, TaskCategory, UnlockType, UnlockParam, Priority, TaskEnumNames, TaskIds)
};

// RandomOnce is a real bool, but RewardType is an int.
struct DRSettingActiveBox {
    int Id = 0, Activation = 0;
    std::string Rewards, TaskCategory;
    int RewardType = 0;
    bool RandomOnce = false;
    FIELDS(Id, Activation, Rewards, TaskCategory, RewardType, RandomOnce)
};

struct DRSettingAchievement {
    int Id = 0, AchievementIndex = 0, TaskId = 0;
    FIELDS(Id, AchievementIndex, TaskId)
};

struct DRSettingNoviceTask {
    int Id = 0, DayIndex = 0, TaskId = 0, ActId = 0;
    FIELDS(Id, DayIndex, TaskId, ActId)
};

// Shares FreeReward and PayReward with DRSettingPass3 but is its own type without Exp and Diamond,
// so changes there don't reach it.
struct DRSevenDayEvent {
    int Id = 0, Index = 0;
    std::string FreeReward, PayReward;
    FIELDS(Id, Index, FreeReward, PayReward)
};

}  // namespace kelvrax
