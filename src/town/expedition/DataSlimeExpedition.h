// What expeditions there are, how long they take and what they may bring, and the levels of the bastion that sends
// them.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/ExpeditionRows.h"

namespace kelvrax {

// Holds the five tables of the expeditions and answers look-ups in them. Levels and qualities are
// also reached through an index by a column, the level number and the quality's name, while places
// and tasks go by the row's id. Look-ups of a single row give a pointer that is null when nothing
// matches, so callers have to check it.
class DataSlimeExpedition : public DataBase {
public:
    const std::vector<DRSlimeExpeditionBoxs>& FindAllSlimeExpeditionBoxs() const { return boxes_.GetAllDataRows(); }

    const DRSlimeExpeditionLevel* GetSlimeExpeditionLevelData(int level) const { return levels_.Find(level); }
    // Goes over every row and keeps the highest level whose UpgradeExp is reached, so the order of
    // rows doesn't matter. With rows 1 at 0, 2 at 100 and 3 at 300, 150 gives 2. Below all of them
    // it is still 1.
    int GetSlimeExpeditionLevelByExp(std::int64_t exp) const {
        int reached = 1;
        for (const DRSlimeExpeditionLevel& row : levelRows_.GetAllDataRows())
            if (exp >= row.UpgradeExp) reached = std::max(reached, row.ExpeditionLevel);
        return reached;
    }

    const std::vector<DRSlimeExpeditionTaskConfig>& Places() const { return places_.GetAllDataRows(); }
    const DRSlimeExpeditionTaskConfig* GetSlimeExpeditionTaskConfigData(int id) const { return places_.GetDataRow(id); }

    const DRSlimeExpeditionTask* GetSlimeExpeditionTaskData(int id) const { return tasks_.GetDataRow(id); }
    const DRSlimeExpeditionTask* GetSlimeExpeditionTask(int place, std::string_view quality) const {
        for (const DRSlimeExpeditionTask& task : tasks_.GetAllDataRows())
            if (task.TaskConfigID == place && task.TaskQuality == quality) return &task;
        return nullptr;
    }

    const DRSlimeExpeditionTaskQuality* GetSlimeExpeditionTaskQualityData(const std::string& quality) const {
        return qualities_.Find(quality);
    }
    const DRSlimeExpeditionTaskQuality* GetSlimeExpeditionTaskQualityDataById(int id) const {
        return qualityRows_.GetDataRow(id);
    }
    // Goes from the task to the name of its quality and from there to the quality's row; null if
    // either step finds nothing.
    const DRSlimeExpeditionTaskQuality* GetSlimeExpeditionTaskQualityDataByTaskId(int taskId) const {
        const DRSlimeExpeditionTask* task = GetSlimeExpeditionTaskData(taskId);
        return task ? GetSlimeExpeditionTaskQualityData(task->TaskQuality) : nullptr;
    }

private:
    Table<DRSlimeExpeditionBoxs> boxes_{*this};
    Table<DRSlimeExpeditionLevel> levelRows_{*this};
    Table<DRSlimeExpeditionTaskConfig> places_{*this};
    Table<DRSlimeExpeditionTask> tasks_{*this};
    Table<DRSlimeExpeditionTaskQuality> qualityRows_{*this};
    // Each index is made from a table above it, and members are set up in the order they are
    // declared, so the tables have to stay first.
    Index<&DRSlimeExpeditionLevel::ExpeditionLevel> levels_{levelRows_};
    Index<&DRSlimeExpeditionTaskQuality::TaskQuality> qualities_{qualityRows_};
};
REGISTER_DATA(DataSlimeExpedition);

}  // namespace kelvrax
