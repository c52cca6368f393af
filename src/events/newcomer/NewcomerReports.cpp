// What the statistics hear of the newcomers' quests: each that is done or taken, and each day whose
// quests are all done.
#include "data/player/analytics/ReportOn.h"
#include "data/player/events/EventRun.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/tasks/QuestReports.h"
#include "data/tables/tasks/DataSettingTask.h"
#include "events/newcomer/NewcomerEvent.h"
#include "framework/AppMetricaUtility.h"
#include "framework/ServerTimeComponent.h"

namespace kelvrax {
namespace {

void Tell(const char* action, int day, const std::vector<RewardsDto>& rewards) {
    const std::int64_t end = Runs::Find(NewcomerEvent::Event).EndsAt();
    // Whole seconds: an end 90,500 ms away gives 90. Past the end this is negative, and the report
    // below sends 0 instead.
    const std::int64_t left = (end - ServerTimeComponent::GetMillisecondTimestamp()) / 1000;
    ReportEvent("newbie_quest_action", {{"action", action},
                                        {"day_number", day},
                                        {"rewards", MaterialDataManager::GetRewardStr(rewards)},
                                        {"event_time", std::max<std::int64_t>(left, 0)},
                                        {"xp", MaterialDataManager::GetMaterialCount(EnumMaterial::Activation)}});
}

// Each step passes its failure on: no run gives no quest, and no quest gives day 0. Past the
// return, quest is therefore not null and belongs to one of the newcomer days.
void TellNewcomers(const TaskProgressEventArgs& progress) {
    const bool isOn = Runs::Find(NewcomerEvent::Event).IsOn();
    const DRSettingTask* quest = isOn ? QuestReports::Completed(progress, {"NewbieQuest"}) : nullptr;
    const int day = quest ? GetData<DataSettingNoviceTask>().DayOf(quest->Id) : 0;
    if (day == 0) return;
    const std::vector<RewardsDto> rewards = RewardUtil::Read(quest->TaskReward);
    Tell("complete", day, rewards);
    const auto all = QuestController::Find(NewcomerEvent::Week().QuestsOf(day));
    // Follows the "complete" report of the quest that finished the day, and carries the rewards of
    // that quest, not the sum of the day's.
    if (std::ranges::all_of(all, &QuestDto::IsDone)) Tell("full_complete", day, rewards);
}
const ReportOn<TaskProgressEventArgs> newcomers("newcomers' quests", TellNewcomers);

}  // namespace

// Week() in NewcomerEvent.cpp hangs this in as tellTaken, so a reward taken is reported from there
// and not through the progress events above.
void NewcomerEvent::ReportTaken(int day, const std::vector<RewardsDto>& rewards) {
    Tell("take_reward", day, rewards);
}

}  // namespace kelvrax
