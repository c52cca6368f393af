#include "data/player/tasks/QuestReports.h"

#include "data/player/analytics/ReportOn.h"
#include "data/player/analytics/ReportText.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/tables/tasks/DataSettingTask.h"
#include "framework/Statistics.h"

namespace kelvrax::QuestReports {
namespace {

bool IsDaily(const DRSettingTask& quest) {
    return quest.TaskCategory == "Daily" || quest.TaskCategory == "DailyNew";
}

std::string TypeOf(const DRSettingTask& quest) {
    if (IsDaily(quest)) return "daily";
    static const std::map<std::string, std::string> names{
        {"Achievement", "achievments"}, {"Island", "monopoly"}, {"Golf", "monopoly_golf"}};  // so receivers know them
    const auto name = names.find(quest.TaskCategory);
    return name == names.end() ? StringUtility::CamelCaseToUnderlineSnakeCase(quest.TaskCategory) : name->second;
}

std::string IdOf(const DRSettingTask& quest) {
    if (IsDaily(quest) || quest.TaskCategory == "Achievement") return ReportText::Name(quest.TaskName);
    return fmt::format("{}_{}", StringUtility::CamelCaseToUnderlineSnakeCase(quest.TaskEnumName), quest.TaskCondition);
}

void Tell(const char* action, const DRSettingTask& quest, const std::vector<RewardsDto>& rewards) {
    ReportEvent("quest_action", {{"quest_type", TypeOf(quest)},
                                 {"action", action},
                                 {"quest_id", IdOf(quest)},
                                 {"rewards", MaterialDataManager::GetRewardStr(rewards)}});
}

// Quests of newcomers, of galas and of Christmas have reports of their own.
void TellCompleted(const TaskProgressEventArgs& progress) {
    for (const char* other : {"NB", "Gala", "Christmas"})
        if (progress.key.starts_with(other)) return;
    if (!MemberDataManager::IsUnlocked("Quest")) return;
    const auto* quest =
        Completed(progress, {"Achievement", "Island", "Golf", "CarnivalY1W1", "CarnivalY1W2", "DailyNew"});
    if (!quest) return;
    Tell("complete", *quest, RewardUtil::Read(quest->TaskReward));
    Statistics::Track("$Quest", {{"$quest_id", IdOf(*quest)},
                                 {"$quest_name", quest->TaskEnumDesr},
                                 {"$quest_type", TypeOf(*quest)},
                                 {"$quest_value", 0}});
}
const ReportOn<TaskProgressEventArgs> completed("quests", TellCompleted);

}  // namespace

const DRSettingTask* Completed(const TaskProgressEventArgs& progress, const std::vector<std::string>& categories) {
    for (const DRSettingTask* quest : GetData<DataSettingTask>().FindAllTaskByEnumName(progress.key)) {
        const bool isDone = progress.before < quest->TaskCondition && quest->TaskCondition <= progress.now;
        if (isDone && std::ranges::find(categories, quest->TaskCategory) != categories.end()) return quest;
    }
    return nullptr;
}

void Claimed(int taskId, const std::vector<RewardsDto>& rewards) {
    if (const DRSettingTask* quest = GetData<DataSettingTask>().FindOneByTaskId(taskId)) Tell("claim", *quest, rewards);
}

}  // namespace kelvrax::QuestReports
