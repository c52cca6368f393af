#include "data/player/tasks/QuestController.h"

#include "data/EnumMaterial.h"
#include "data/player/GameInfo.h"
#include "data/player/Value.h"
#include "data/player/Worlds.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/Grant.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/tasks/MemberTasks.h"
#include "data/player/tasks/QuestPeriods.h"
#include "data/tables/tasks/DataSettingTask.h"
#include "engine/record/Json.h"
#include "framework/ServerTimeComponent.h"

namespace kelvrax {
namespace {

using Conditions = Records<&TaskConditionDto::key>;

const PerSeason<std::vector<int>> OpenedToday{"quest.daily.boxes"};

std::int64_t Today() {
    return DateTimeUtility::TotalSecondsLong(ServerTimeComponent::GetServerDate()) / 86400;
}

// "Normal#4#20" against where the player stood when the week began.
bool WasReached(const std::string& condition) {
    if (condition.empty()) return true;
    const WeeklyQuestLoopInfo& start = Single<WeeklyQuestLoopInfo>::Get();
    const std::size_t world = condition.find('#') + 1, wave = condition.find('#', world) + 1;
    return std::pair(start.WorldId, start.Wave) >= std::pair(std::atoi(&condition[world]), std::atoi(&condition[wave]));
}

std::string TasksOf(QuestPeriod period) {
    if (period == QuestPeriod::Day) return "DailyNew";
    std::string list;
    for (const char* category : {"WeeklyQuest", "WeeklyQuestPlanB", "WeeklyQuestPlanNB"}) {
        for (const DRSettingTaskPlan* plan : GetData<DataSettingTask>().PlansOf(category))
            if (WasReached(plan->UnlockParam)) list = category;
    }
    return list;
}

std::string BoxesOf(QuestPeriod period) {
    return period == QuestPeriod::Day ? "DailyQuest" : TasksOf(period);
}

std::vector<int> OpenedBoxes(QuestPeriod period) {
    return period == QuestPeriod::Day ? OpenedToday.Get(Today()) : QuestPeriods::OpenedBoxes();
}

AppMetricaDataDto From(QuestPeriod period, std::string item) {
    return {"get", "home_window", period == QuestPeriod::Day ? "daily_quest" : "weekly_quest", std::move(item),
            "material"};
}

}  // namespace

std::vector<DailyQuestDto> QuestController::FindQuests(QuestPeriod period) {
    std::vector<DailyQuestDto> quests;
    for (const DRSettingTask* row : GetData<DataSettingTask>().FindAllTaskByCategory(TasksOf(period))) {
        const TaskConditionDto& condition = Conditions::Find(row->TaskEnumName);
        quests.push_back({row, condition.conditionRes, condition.isReviced});
        if (quests.back().CanClaim()) QuestPeriods::Instance().SetWaiting(row->TaskEnumName);
    }
    std::ranges::stable_sort(quests, {}, [](const DailyQuestDto& quest) {
        return quest.reviceType ? 2 : quest.CanClaim() ? 0 : 1;
    });
    return quests;
}

std::vector<ActiveBoxDto> QuestController::FindBoxes(QuestPeriod period) {
    const std::vector<int> opened = OpenedBoxes(period);
    std::vector<ActiveBoxDto> boxes;
    for (const DRSettingActiveBox* row : GetData<DataSettingActiveBox>().FindByCategory(BoxesOf(period))) {
        const bool claimed = std::ranges::find(opened, row->Id) != opened.end();
        boxes.push_back({row, RewardUtil::coverReward(row->Rewards, true, row->RandomOnce), claimed,
                         !claimed && Points(period) >= row->Activation});
    }
    return boxes;
}

int QuestController::Points(QuestPeriod period) {
    return MaterialDataManager::GetMaterialCount(period == QuestPeriod::Day ? EnumMaterial::DailyActivation
                                                                            : EnumMaterial::WeeklyActivation);
}

bool QuestController::HasReward(QuestPeriod period) {
    return std::ranges::any_of(FindQuests(period), &DailyQuestDto::CanClaim) ||
           std::ranges::any_of(FindBoxes(period), &ActiveBoxDto::CanClaim);
}

std::vector<RewardsDto> QuestController::Claim(QuestPeriod period, int taskId) {
    const std::vector<DailyQuestDto> quests = FindQuests(period);
    const auto quest = std::ranges::find(quests, taskId, [](const DailyQuestDto& each) { return each.Row->Id; });
    if (quest == quests.end() || !quest->CanClaim()) return {};
    Grant grant(From(period, quest->Row->TaskName));
    grant.Add(RewardUtil::coverReward(quest->Row->TaskReward));
    grant.With([kind = quest->Row->TaskEnumName] {
        Conditions::Change(kind, [](TaskConditionDto& condition) { condition.isReviced = true; });
    });
    return grant.Commit();
}

std::vector<RewardsDto> QuestController::OpenBox(QuestPeriod period, int boxId) {
    const std::vector<ActiveBoxDto> boxes = FindBoxes(period);
    const auto box = std::ranges::find(boxes, boxId, [](const ActiveBoxDto& each) { return each.Row->Id; });
    if (box == boxes.end() || !box->CanClaim) return {};
    Grant grant(From(period, "box_" + std::to_string(box->Row->Activation)));
    grant.Add(box->RewardsDtos);
    grant.With([period, row = box->Row] {
        if (period == QuestPeriod::Week) return QuestPeriods::OpenBox(row->Id, row->Activation);
        OpenedToday.Change(Today(), [row](std::vector<int>& opened) { opened.push_back(row->Id); });
    });
    return grant.Commit();
}

bool HasQuestReward() {
    return SignIn::CanSign() || QuestController::HasReward(QuestPeriod::Day) ||
           QuestController::HasReward(QuestPeriod::Week);
}

}  // namespace kelvrax
