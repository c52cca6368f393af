/*
 * Adds up the progress of quests. InitData clears the daily counts if a new day has begun and then
 * subscribes Count, which adds each part of an event to the record named after its enum value.
 * Count checks the day again first, so that progress after midnight isn't added to yesterday's
 * count.
 */
#include "data/player/MemberTasks.h"

#include "data/TaskEnums.h"
#include "data/player/QuestPeriods.h"

namespace kelvrax {
namespace {

using Conditions = Records<&TaskConditionDto::key>;

bool IsDaily(std::string_view task) {
    return task.starts_with("Today") || task.starts_with("NewToday");
}

// Quests that start anew every day or week rest when their reward waits or was taken.
bool Rests(const std::string& task) {
    // Other quests go on counting even when their reward was taken.
    if (!IsDaily(task) && !task.starts_with("Weekly")) return false;
    return Conditions::Find(task).isReviced || QuestPeriods::Instance().IsWaiting(task);
}

}  // namespace

const TaskConditionDto* MemberTaskDataManager::GetMemberTaskConditionRecord(const std::string& task) {
    return Conditions::Get(task);
}

void TaskComponent::InitData() {
    CheckDailyTask();
    progress_ = engine::Events::Subscribe<TaskRenewEventArgs>(Count);
}

void TaskComponent::CheckDailyTask() {
    DBComponent::Together([] {
        if (!QuestPeriods::Instance().BeginDay()) return;
        // Weekly counts stay; only names that IsDaily accepts go with the day.
        Collection<TaskConditionDto>::RemoveIf([](const TaskConditionDto& task) { return IsDaily(task.key); });
    });
}

void TaskComponent::Count(const TaskRenewEventArgs& progress) {
    DBComponent::Together([&] {
        CheckDailyTask();
        for (const FireTaskConditionDto& part : progress.FireTaskConditionDtos) {
            const std::string task(rec::NameOf(part.taskEnum));
            if (Rests(task)) continue;
            Conditions::Change(task, [&](TaskConditionDto& condition) { condition.conditionRes += part.condition; });
        }
    });
}

}  // namespace kelvrax
