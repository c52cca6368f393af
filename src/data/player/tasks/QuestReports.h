// What the statistics hear of quests: which are done, and what was taken for them. The lists report it themselves.
#pragma once

#include "data/player/rewards/RewardsDto.h"
#include "data/player/tasks/MemberTasks.h"
#include "data/tables/rows/TaskRows.h"

namespace kelvrax::QuestReports {

// The first quest of these lists that this has completed; none: null.
const DRSettingTask* Completed(const TaskProgressEventArgs& progress, const std::vector<std::string>& categories);
void Claimed(int taskId, const std::vector<RewardsDto>& rewards);

}  // namespace kelvrax::QuestReports
