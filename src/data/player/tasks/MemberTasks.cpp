#include "data/player/tasks/MemberTasks.h"

#include "data/TaskEnums.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/tasks/QuestPeriods.h"
#include "framework/CrossDayComponent.h"
#include "framework/ServerTimeComponent.h"

namespace kelvrax {
namespace {

using Conditions = Records<&TaskConditionDto::key>;

bool IsWeekly(std::string_view task) {
    return task.starts_with("Weekly");
}
bool IsDaily(std::string_view task) {
    return task.starts_with("Today") || task.starts_with("NewToday");
}

// Quests that start anew every day or week rest when their reward waits or was taken.
bool Rests(const std::string& task) {
    if (!IsDaily(task) && !IsWeekly(task)) return false;
    return Conditions::Find(task).isReviced || QuestPeriods::Instance().IsWaiting(task);
}

}  // namespace

const TaskConditionDto* MemberTaskDataManager::GetMemberTaskConditionRecord(const std::string& task) {
    return Conditions::Get(task);
}

void TaskComponent::InitData() {
    const auto renew = [] {
        CheckDailyTask();
        CheckWeeklyTask();
    };
    renew();
    CrossDayComponent::Instance().AddCrossDayAction("quests", renew);
    progress_ = engine::Events::Subscribe<TaskRenewEventArgs>(Count);
}

void TaskComponent::CheckDailyTask() {
    DBComponent::Together([] {
        if (!QuestPeriods::Instance().BeginDay()) return;
        Collection<TaskConditionDto>::RemoveIf([](const TaskConditionDto& task) { return IsDaily(task.key); });
        MaterialDataManager::SetMaterialCount(EnumMaterial::DailyActivation, 0);  // what opens the day's boxes
    });
}

// Weeks begin on Mondays, all over the world at once.
void TaskComponent::CheckWeeklyTask() {
    constexpr std::int64_t Week = 7 * 86400, FirstMonday = 4 * 86400;  // s since 1970
    const std::int64_t now = DateTimeUtility::TotalSecondsLong(ServerTimeComponent::GetServerTime());
    DBComponent::Together([week = static_cast<int>((now - FirstMonday) / Week)] {
        if (!QuestPeriods::Instance().BeginWeek(week)) return;
        Collection<TaskConditionDto>::RemoveIf([](const TaskConditionDto& task) { return IsWeekly(task.key); });
        MaterialDataManager::SetMaterialCount(EnumMaterial::WeeklyActivation, 0);
    });
}

void TaskComponent::Count(const TaskRenewEventArgs& progress) {
    DBComponent::Together([&] {
        CheckDailyTask();
        CheckWeeklyTask();
        for (const FireTaskConditionDto& part : progress.FireTaskConditionDtos) {
            const std::string task(rec::NameOf(part.taskEnum));
            if (Rests(task)) continue;
            Conditions::Change(task, [&](TaskConditionDto& condition) { condition.conditionRes += part.condition; });
        }
    });
}

}  // namespace kelvrax
