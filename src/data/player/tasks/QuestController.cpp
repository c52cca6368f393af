/*
 * Builds the lists of quests from the tables and the stored counters, and hands out their rewards.
 * There are two families: quests of the day and week, whose taken mark sits on the
 * TaskConditionDto and whose points open boxes, and event lists, whose taken ids are kept per
 * category and period in Claimed. Both go through a QuestsOf that fills in progress; the public
 * methods then sort, hide or filter the lines and read their rewards. Claiming builds the list
 * anew, checks CanClaim, and stores the taken mark through the same Grant that gives the reward.
 */
#include "data/player/tasks/QuestController.h"

#include "data/EnumMaterial.h"
#include "data/player/GameInfo.h"
#include "data/player/Value.h"
#include "data/player/Worlds.h"
#include "data/player/daily/DailyController.h"
#include "data/player/daily/SignIn.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/Grant.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/talents/Talents.h"
#include "data/player/tasks/MemberTasks.h"
#include "data/player/tasks/QuestGate.h"
#include "data/player/tasks/QuestPeriods.h"
#include "data/player/tasks/QuestReports.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/tables/heroes/DataTalents.h"
#include "data/tables/tasks/DataSettingTask.h"
#include "engine/record/Json.h"

namespace kelvrax {
namespace {

using Conditions = Records<&TaskConditionDto::key>;

const PerSeason<std::vector<int>> OpenedToday{"quest.daily.boxes"};

// The day that the quests and their points are of: the next one begins some seconds after midnight.
std::int64_t Today() {
    // Whole days since the epoch, taken from the last reset and not from the clock, so the opened
    // boxes change over together with the reset. A reset at 172,805 seconds gives day 2.
    return DateTimeUtility::TotalSecondsLong(GameInfo::Get().LastDailyTaskResetTime) / 86400;
}

// "Normal#4#20" against where the player stood when the week began.
bool WasReached(const std::string& condition) {
    if (condition.empty()) return true;
    const WeeklyQuestLoopInfo& start = Single<WeeklyQuestLoopInfo>::Get();
    const std::size_t world = condition.find('#') + 1, wave = condition.find('#', world) + 1;
    // In "Normal#4#20" the world is read from index 7 and the wave from index 9; atoi stops at the
    // next '#'. Pairs compare the world first: world 5, wave 1 passes, while world 4, wave 19
    // doesn't.
    return std::pair(start.WorldId, start.Wave) >= std::pair(std::atoi(&condition[world]), std::atoi(&condition[wave]));
}

std::string TasksOf(QuestPeriod period) {
    if (period == QuestPeriod::Day) return "DailyNew";
    std::string list;
    // The last category with a plan that was reached wins, so the order here is the order of
    // precedence. If none was reached the name stays empty. As WasReached looks at the start of
    // the week, progress during the week doesn't switch the list.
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

QuestDto Line(const DRSettingTask& row) {
    return {.TaskId = row.Id,
            .TaskName = row.TaskName,
            .TaskEnum = row.TaskEnumName,
            .TotalCondition = row.TaskCondition,
            .GoNowCategory = row.GoNowCategory};
}

void Sort(std::vector<QuestDto>& quests) {
    // Claimable lines get 0, open ones 1 and taken ones 2. The sort is stable, so lines of the
    // same rank keep the order they came in.
    std::ranges::stable_sort(quests, {}, [](const QuestDto& quest) {
        return quest.ReceiveType ? 2 : quest.CanClaim() ? 0 : 1;
    });
}

// What is learned for the pass before there is one would be lost.
void ReadRewards(std::vector<QuestDto>& quests) {
    const bool hasPass = MemberDataManager::IsUnlocked("Battle Pass");
    for (QuestDto& quest : quests) {
        quest.RewardsDtos = RewardUtil::Read(GetData<DataSettingTask>().FindOneByTaskId(quest.TaskId)->TaskReward);
        if (!hasPass)
            std::erase_if(quest.RewardsDtos, [](const RewardsDto& reward) {
                return reward.PropCategory == "Material" && reward.Id() == EnumMaterial::PassExp;
            });
    }
}

// Then nobody can raise one more.
bool AreTalentsAtTheirTop() {
    const auto& owned = MemberDataManager::Talents::All();
    // No talents at all doesn't count as the top, although all_of would say so for an empty list.
    // A talent that has no row in the table can't be raised and passes as finished.
    return !owned.empty() && std::ranges::all_of(owned, [](const auto& entry) {
        const DRTalents* row = GetData<DataTalents>().GetTalentsInfoById(entry.second.TalentId);
        return !row || entry.second.TalentLevel >= row->MaxLv();
    });
}

std::vector<QuestDto> QuestsOf(QuestPeriod period) {
    std::vector<QuestDto> quests;
    for (const DRSettingTask* row : GetData<DataSettingTask>().FindAllTaskByCategory(TasksOf(period))) {
        // The counter and the taken mark belong to the kind, not to the quest's id. Both go when
        // TaskComponent removes the record for a new day or week.
        const TaskConditionDto& condition = Conditions::Find(row->TaskEnumName);
        quests.push_back(Line(*row));
        quests.back().NowCondition = condition.conditionRes;
        quests.back().ReceiveType = condition.isReviced;
        // Otherwise this quest could never be finished. Just the returned line is filled up, say
        // from 0 to 3 of 3; the stored counter stays as it is.
        if (row->TaskEnumName == "NewTodayLevelUpTalent" && !quests.back().IsDone() && AreTalentsAtTheirTop())
            quests.back().NowCondition = row->TaskCondition;
    }
    return quests;
}

// ---- lists of events

struct ClaimedQuests {  // of one list
    std::string period;
    std::vector<int> ids;
    std::map<std::string, std::vector<int>> others;  // of other periods: a clock that was ahead comes back to them
    FIELDS(period, ids, others)

    ClaimedQuests In(const std::string& now) const {
        if (period == now) return *this;
        constexpr std::size_t Most = 4;
        ClaimedQuests then{now, {}, others};
        if (const auto known = then.others.extract(now)) then.ids = known.mapped();
        // The period being entered was extracted before, so it can't be the one dropped here. What
        // goes is the smallest key in the order of strings, not the one used longest ago.
        if (then.others.size() >= Most) then.others.erase(then.others.begin());
        then.others[period] = ids;
        return then;
    }
};
const Value<ClaimedQuests> Claimed{"quest.claimed."};

// Some quests count how many of the others are done. Days with a login are no deed.
bool CountsOthers(const QuestDto& quest) {
    return quest.TaskEnum.ends_with("FinishTaskNum");
}
bool IsDeed(const QuestDto& quest) {
    return !CountsOthers(quest) && !QuestGate::CountsDays(quest.TaskEnum);
}

// Nobody can come on more days than there are.
std::int64_t DaysOf(const std::string& name) {
    const EventRun run = Runs::Find(name);
    constexpr std::int64_t Day = 86'400'000;
    // Rounded up to whole days: a first phase of 2.5 days is 216,000,000 ms and gives 3. At least
    // 1, as a target of 0 would be done without any login. A run without phases sets no limit.
    return run.phases.empty() ? INT64_MAX
                              : std::max<std::int64_t>((run.phases.front().end - run.start + Day - 1) / Day, 1);
}

std::vector<QuestDto> QuestsOf(const QuestList& list) {
    if (!list.run.empty() && !Runs::Find(list.run).IsOn()) return {};
    const QuestGate::State gate = QuestGate::Of(list.category);
    const ClaimedQuests claimed = Claimed.Get(list.category).In(gate.period);
    std::vector<QuestDto> quests;
    for (const DRSettingTask* row : GetData<DataSettingTask>().FindAllTaskByCategory(list.category)) {
        if (list.day > 0 && !GetData<DataSettingNoviceTask>().IsOfDay(row->Id, list.day)) continue;
        const DRSettingAchievement* step = GetData<DataSettingAchievement>().FindByTaskId(row->Id);
        quests.push_back(Line(*row));
        // Counts from another period read as 0 here, except those of the one just before, which
        // CountIn still knows.
        quests.back().NowCondition = Conditions::Find(row->TaskEnumName).CountIn(gate.PeriodOf(row->TaskEnumName));
        if (QuestGate::CountsDays(row->TaskEnumName) && !list.run.empty())
            quests.back().TotalCondition = std::min(quests.back().TotalCondition, DaysOf(list.run));
        quests.back().ReceiveType = std::ranges::find(claimed.ids, row->Id) != claimed.ids.end();
        quests.back().AchieveIndex = step ? step->AchievementIndex : 0;
    }
    // This needs all lines filled in, hence a pass of its own. With 2 deeds taken and 1 more done
    // the result is 3. Quests that count others are left out, so they don't count themselves or
    // each other.
    const auto done = std::ranges::count_if(
        quests, [](const QuestDto& quest) { return IsDeed(quest) && (quest.ReceiveType || quest.IsDone()); });
    for (QuestDto& quest : quests)
        if (CountsOthers(quest)) quest.NowCondition = done;
    return quests;
}

// Of quests that follow each other players see the first that isn't taken, at the end the last.
void KeepNextSteps(std::vector<QuestDto>& quests) {
    // The predicate looks at a copy because erase_if moves elements while it runs. With step 1
    // taken and 2 and 3 open, 1 goes since a later step exists, 3 goes since 2 isn't taken, and 2
    // stays. With all taken just 3 stays. Index 0 means no sequence, and such quests are kept.
    std::erase_if(quests, [all = quests](const QuestDto& quest) {
        return quest.AchieveIndex > 0 && std::ranges::any_of(all, [&](const QuestDto& other) {
                   if (other.TaskEnum != quest.TaskEnum || other.TaskId == quest.TaskId) return false;
                   const bool isLater = other.AchieveIndex > quest.AchieveIndex;
                   return isLater ? quest.ReceiveType : !other.ReceiveType;
               });
    });
}

}  // namespace

std::vector<QuestDto> QuestController::Find(const QuestList& list) {
    std::vector<QuestDto> quests = QuestsOf(list);
    KeepNextSteps(quests);
    Sort(quests);
    ReadRewards(quests);
    return quests;
}

bool QuestController::HasReward(const QuestList& list) {
    return std::ranges::any_of(QuestsOf(list), &QuestDto::CanClaim);
}

std::vector<RewardsDto> QuestController::ClaimAll(const QuestList& list) {
    // Steps aren't hidden here, unlike in Find, so one call can take several of them: a counter at
    // 30 with steps at 10, 20 and 50 gives two rewards.
    std::vector<QuestDto> quests = QuestsOf(list);
    std::erase_if(quests, [](const QuestDto& quest) { return !quest.CanClaim(); });
    if (quests.empty()) return {};
    ReadRewards(quests);
    const std::string period = QuestGate::Of(list.category).period;
    Grant grant(!list.source.Source.empty() ? list.source
                                            : AppMetricaDataDto{"get", "", "quest", list.category, "material"});
    for (QuestDto& quest : quests) {
        const std::string code = fmt::format("{}.{}", list.code, quest.TaskId);
        // Quest 17 under the code "quest" becomes "quest.17", with the period behind it if there
        // is one. So the same quest has another code in the next period, and the same one if it is
        // asked for again in this one.
        RewardUtil::AssignUniqCode(quest.RewardsDtos, period.empty() ? code : code + "." + period);
        grant.Add(quest.RewardsDtos);
    }
    grant.With([&] {
        // In moves the record on to the current period first; adding to the old one would mark the
        // quests as taken in the wrong period.
        ClaimedQuests claimed = Claimed.Get(list.category).In(period);
        for (const QuestDto& quest : quests) claimed.ids.push_back(quest.TaskId);
        Claimed.Set(list.category, claimed);
    });
    std::vector<RewardsDto> given = RewardUtil::MergeRewards(grant.Commit());
    // Reports get each quest's own rewards, while the caller gets them merged into one list.
    for (const QuestDto& quest : quests) QuestReports::Claimed(quest.TaskId, quest.RewardsDtos);
    return given;
}

std::vector<QuestDto> QuestController::FindQuests(QuestPeriod period) {
    std::vector<QuestDto> quests = QuestsOf(period);
    Sort(quests);
    ReadRewards(quests);
    return quests;
}

bool QuestController::Rests(QuestPeriod period, const std::string& taskEnumName) {
    const TaskConditionDto& condition = Conditions::Find(taskEnumName);
    const auto& rows = GetData<DataSettingTask>().FindAllTaskByCategory(TasksOf(period));
    // Any row of the current list is enough: with targets 3 and 10 for one kind, counting would
    // stop at 3. The count isn't capped, so a single deed may still carry it past the target.
    return condition.isReviced || std::ranges::any_of(rows, [&](const DRSettingTask* row) {
               return row->TaskEnumName == taskEnumName && condition.conditionRes >= row->TaskCondition;
           });
}

std::vector<ActiveBoxDto> QuestController::FindBoxes(QuestPeriod period) {
    const std::vector<int> opened = OpenedBoxes(period);
    std::vector<ActiveBoxDto> boxes;
    for (const DRSettingActiveBox* row : GetData<DataSettingActiveBox>().FindByCategory(BoxesOf(period))) {
        // Has to match what OpenBox records: the row's id for the day, while the boxes of the week
        // are looked up by the points they need.
        const int key = period == QuestPeriod::Day ? row->Id : row->Activation;
        const bool claimed = std::ranges::find(opened, key) != opened.end();
        boxes.push_back({row, RewardUtil::Read(row->Rewards, true, row->RandomOnce), claimed,
                         !claimed && Points(period) >= row->Activation});
    }
    return boxes;
}

int QuestController::Points(QuestPeriod period) {
    return MaterialDataManager::GetMaterialCount(period == QuestPeriod::Day ? EnumMaterial::DailyActivation
                                                                            : EnumMaterial::WeeklyActivation);
}

bool QuestController::HasReward(QuestPeriod period) {
    return std::ranges::any_of(QuestsOf(period), &QuestDto::CanClaim) ||
           std::ranges::any_of(FindBoxes(period), &ActiveBoxDto::CanClaim);
}

std::vector<RewardsDto> QuestController::Claim(QuestPeriod period, int taskId) {
    // FindQuests and not QuestsOf, because the grant below needs the rewards read.
    const std::vector<QuestDto> quests = FindQuests(period);
    const auto quest = std::ranges::find(quests, taskId, &QuestDto::TaskId);
    if (quest == quests.end() || !quest->CanClaim()) return {};
    Grant grant(From(period, quest->TaskName));
    grant.Add(quest->RewardsDtos);
    grant.With([kind = quest->TaskEnum] {
        Conditions::Change(kind, [](TaskConditionDto& condition) { condition.isReviced = true; });
    });
    std::vector<RewardsDto> given = grant.Commit();
    QuestReports::Claimed(taskId, given);
    return given;
}

std::vector<RewardsDto> QuestController::OpenBox(QuestPeriod period, int boxId) {
    const std::vector<ActiveBoxDto> boxes = FindBoxes(period);
    const auto box = std::ranges::find(boxes, boxId, [](const ActiveBoxDto& each) { return each.Row->Id; });
    if (box == boxes.end() || !box->CanClaim) return {};
    Grant grant(From(period, "box_" + std::to_string(box->Row->Activation)));
    grant.Add(box->RewardsDtos);
    grant.With([period, row = box->Row] {
        // The week's boxes are kept by QuestPeriods, the day's in OpenedToday under the number of
        // the day.
        if (period == QuestPeriod::Week) return QuestPeriods::OpenBox(row->Id, row->Activation);
        OpenedToday.Change(Today(), [row](std::vector<int>& opened) { opened.push_back(row->Id); });
    });
    return grant.Commit();
}

bool HasQuestReward() {
    // Of the lists with a category just Achievements is asked; rewards waiting in event lists
    // don't show here.
    return SignIn::CanSign() || DailyController::HasReward() || QuestController::HasReward(QuestPeriod::Day) ||
           QuestController::HasReward(QuestPeriod::Week) || QuestController::HasReward(Achievements);
}

}  // namespace kelvrax
