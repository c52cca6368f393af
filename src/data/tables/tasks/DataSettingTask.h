// Quests of every kind, which of them a list offers, and the boxes that their points open.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/TaskRows.h"

namespace kelvrax {

class DataSettingTask : public DataBase {
public:
    const DRSettingTask* FindOneByTaskId(int taskId) const { return tasks_.GetDataRow(taskId); }
    const std::vector<const DRSettingTask*>& FindAllTaskByCategory(const std::string& category) const {
        return byCategory_[category];
    }
    const std::vector<const DRSettingTask*>& FindAllTaskByEnumName(const std::string& taskEnumName) const {
        return byKind_[taskEnumName];
    }
    const std::vector<const DRSettingTaskPlan*>& PlansOf(const std::string& category) const { return plans_[category]; }

private:
    Table<DRSettingTask> tasks_{*this};
    Table<DRSettingTaskPlan> planRows_{*this};
    Groups<&DRSettingTask::TaskCategory, &DRSettingTask::Id> byCategory_{tasks_};
    Groups<&DRSettingTask::TaskEnumName, &DRSettingTask::Id> byKind_{tasks_};
    Groups<&DRSettingTaskPlan::TaskCategory, &DRSettingTaskPlan::Priority> plans_{planRows_};
};
REGISTER_DATA(DataSettingTask);

// The lists that offer other quests each day.
class DataSettingNoviceTask : public DataBase {
public:
    // What no day has for itself belongs to all of them.
    bool IsOfDay(int taskId, int day) const {
        const auto& days = byTask_[taskId];
        return days.empty() || std::ranges::any_of(days, [day](const auto* row) { return row->DayIndex == day; });
    }
    int DayOf(int taskId) const {  // the first; 0: none has it for itself
        const auto& days = byTask_[taskId];
        return days.empty() ? 0 : days.front()->DayIndex;
    }

private:
    Table<DRSettingNoviceTask> rows_{*this};
    Groups<&DRSettingNoviceTask::TaskId> byTask_{rows_};
};
REGISTER_DATA(DataSettingNoviceTask);

// Quests of one kind that follow each other.
class DataSettingAchievement : public DataBase {
public:
    const DRSettingAchievement* FindByTaskId(int taskId) const { return byTask_.Find(taskId); }

private:
    Table<DRSettingAchievement> rows_{*this};
    Index<&DRSettingAchievement::TaskId> byTask_{rows_};
};
REGISTER_DATA(DataSettingAchievement);

class DataSettingActiveBox : public DataBase {
public:
    const DRSettingActiveBox* GetDataById(int boxId) const { return boxes_.GetDataRow(boxId); }
    const std::vector<const DRSettingActiveBox*>& FindByCategory(const std::string& category) const {
        return byCategory_[category];
    }

private:
    Table<DRSettingActiveBox> boxes_{*this};
    Groups<&DRSettingActiveBox::TaskCategory, &DRSettingActiveBox::Activation> byCategory_{boxes_};
};
REGISTER_DATA(DataSettingActiveBox);

}  // namespace kelvrax
