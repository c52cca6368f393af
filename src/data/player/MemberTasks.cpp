#include "data/player/MemberTasks.h"

#include "data/TaskEnums.h"

namespace kelvrax {
namespace {

using Conditions = Records<&TaskConditionDto::key>;

// These start anew every day or week; once their reward was taken they rest until then.
bool Repeats(std::string_view task) {
    return task.starts_with("Today") || task.starts_with("NewToday") || task.starts_with("Weekly");
}

}  // namespace

const TaskConditionDto* MemberTaskDataManager::GetMemberTaskConditionRecord(const std::string& task) {
    return Conditions::Get(task);
}

void TaskComponent::InitData() {
    progress_ = engine::Events::Subscribe<TaskRenewEventArgs>(Count);
}

void TaskComponent::Count(const TaskRenewEventArgs& progress) {
    DBComponent::Together([&] {
        for (const FireTaskConditionDto& part : progress.FireTaskConditionDtos) {
            const std::string task(rec::NameOf(part.taskEnum));
            if (Repeats(task) && Conditions::Find(task).isReviced) continue;
            Conditions::Change(task, [&](TaskConditionDto& condition) { condition.conditionRes += part.condition; });
        }
    });
}

}  // namespace kelvrax
