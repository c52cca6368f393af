// How far the player has come with what quests count. Whatever happens in the game fires a TaskRenewEventArgs; what it
// adds is kept here, and the quests read it.
#pragma once

#include "data/player/Records.h"
#include "engine/app/Events.h"
#include "engine/app/Session.h"
#include "framework/events/TaskRenewEventArgs.h"

namespace kelvrax {

struct TaskConditionDto : StoredRecord {
    static constexpr const char* Stored = "Vantor_Data_Member_Dto_TaskConditionDto";
    std::string key;  // the name of the TaskEnums
    std::int64_t conditionRes = 0;
    bool isReviced = false;
    std::string Period, Day;   // what it was counted in, see QuestGate; and the last day of what counts once a day
    std::string PeriodBefore;  // what was done then may still be taken while the next one counts
    std::int64_t CountBefore = 0;
    FIELDS_AFTER(StoredRecord, key, conditionRes, isReviced, Period, Day, PeriodBefore, CountBefore)

    std::int64_t CountIn(const std::string& period) const {
        return period == Period ? conditionRes : period == PeriodBefore ? CountBefore : 0;
    }
};

struct TaskProgressEventArgs {  // a kind has counted further
    std::string key;
    std::int64_t before = 0, now = 0;
};

namespace MemberTaskDataManager {

const TaskConditionDto* GetMemberTaskConditionRecord(const std::string& task);  // none: nothing has counted yet
void TakeUpTotals();  // the profile and the rankings show what the quests have counted

}  // namespace MemberTaskDataManager

// Counts as long as the player is signed in.
class TaskComponent : public engine::Singleton<TaskComponent> {
private:
    void InitData() override;
    static void CheckDailyTask();
    static void CheckWeeklyTask();
    static void CountAll(const TaskRenewEventArgs& progress);

    engine::Subscription progress_, runs_, unlocks_;
};

}  // namespace kelvrax
