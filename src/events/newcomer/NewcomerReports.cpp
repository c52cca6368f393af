// What the statistics hear of the newcomers' quests: each that is done, and each day whose quests all are.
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

void TellNewcomers(const TaskProgressEventArgs& progress) {
    const EventRun run = Runs::Find(NewcomerEvent::Event);
    const DRSettingTask* quest = run.IsOn() ? QuestReports::Completed(progress, {"NewbieQuest"}) : nullptr;
    const int day = quest ? GetData<DataSettingNoviceTask>().DayOf(quest->Id) : 0;
    if (day == 0) return;
    const std::int64_t left = (run.EndsAt() - ServerTimeComponent::GetMillisecondTimestamp()) / 1000;
    const auto tell = [&](const char* action) {
        ReportEvent("newbie_quest_action",
                    {{"action", action},
                     {"day_number", day},
                     {"rewards", MaterialDataManager::GetRewardStr(RewardUtil::coverReward(quest->TaskReward))},
                     {"event_time", left},
                     {"xp", MaterialDataManager::GetMaterialCount(EnumMaterial::Activation)}});
    };
    tell("complete");
    const auto all = QuestController::Find(NewcomerEvent::Week().QuestsOf(day));
    if (std::ranges::all_of(all, &QuestDto::IsDone)) tell("full_complete");
}
const ReportOn<TaskProgressEventArgs> newcomers("newcomers' quests", TellNewcomers);

}  // namespace
}  // namespace kelvrax
