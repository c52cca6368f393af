/*
 * Keeps one counter per quest kind and feeds it from TaskRenewEventArgs. CountAll first starts a
 * new day or week if one is due, then passes each part through Rests and the kind's QuestGate
 * before Count adds it to the stored record. Daily and weekly kinds start again by losing their
 * records; kinds of events start again when the gate names another period, with the period before
 * kept beside it. TakeUpTotals copies some counters into the profile.
 */
#include "data/player/tasks/MemberTasks.h"

#include "data/TaskEnums.h"
#include "data/player/Dots.h"
#include "data/player/MemberInfo.h"
#include "data/player/gifts/GiftBagService.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/tasks/Deeds.h"
#include "data/player/tasks/QuestController.h"
#include "data/player/tasks/QuestGate.h"
#include "data/player/tasks/QuestPeriods.h"
#include "framework/CrossDayComponent.h"
#include "framework/ServerTimeComponent.h"
#include "framework/events/LoginEvents.h"
#include "framework/storage/StoreNowOrLater.h"

namespace kelvrax {
namespace {

using Conditions = Records<&TaskConditionDto::key>;

bool IsWeekly(std::string_view task) {
    return task.starts_with("Weekly");
}
// The prefix decides which records CheckDailyTask removes, so a kind named this way loses its
// count each day. GalaIslandTodayLogin doesn't match, as the word stands inside the name.
bool IsDaily(std::string_view task) {
    return task.starts_with("Today") || task.starts_with("NewToday");
}

// Quests that start anew every day or week rest once they are done.
bool Rests(const std::string& task) {
    return (IsDaily(task) && QuestController::Rests(QuestPeriod::Day, task)) ||
           (IsWeekly(task) && QuestController::Rests(QuestPeriod::Week, task));
}

void Count(const std::string& task, std::int64_t more, bool onceADay) {
    const QuestGate::State gate = QuestGate::OfKind(task);
    if (!gate.counts) return;
    const std::string& period = gate.PeriodOf(task);
    const TaskConditionDto& before = Conditions::Find(task);
    const std::string today = onceADay ? ServerTimeComponent::GetServerDateStr() : "";
    // Both must match: a login on the same day still counts when the kind has moved on to another
    // period.
    if (onceADay && before.Day == today && before.Period == period) return;
    Conditions::Change(task, [&](TaskConditionDto& condition) {
        // With 7 counted in period A, 2 more in B leave CountBefore 7 and conditionRes 2, so
        // CountIn still answers 7 for A. Just one earlier period is kept; a third one overwrites
        // it.
        if (condition.Period != period) {
            condition.PeriodBefore = condition.Period;
            condition.CountBefore = std::exchange(condition.conditionRes, 0);
        }
        condition.conditionRes += more;
        condition.Period = period;
        condition.Day = today;
    });
    const std::int64_t now = Conditions::Find(task).conditionRes;
    // Listeners hear of it after the commit, so they don't react to a count that isn't stored yet.
    DBComponent::AfterCommit([=] { Fire(TaskProgressEventArgs{task, now - more, now}); });
}

}  // namespace

const TaskConditionDto* MemberTaskDataManager::GetMemberTaskConditionRecord(const std::string& task) {
    return Conditions::Get(task);
}

void MemberTaskDataManager::TakeUpTotals() {
    static constexpr std::pair<const char*, std::int64_t MemberInfoDto::*> shown[] = {
        {"NBGetGold", &MemberInfoDto::GoldEarnedRes},
        {"NBGetGems", &MemberInfoDto::GemEarnedRes},
        {"TotalKillEnemies", &MemberInfoDto::EnemiesDestoryedRes},
        {"TotalKillBosses", &MemberInfoDto::BossesDestoryedRes},
        {"NBPassWaves", &MemberInfoDto::WavePassedRes},
        {"NBPlayGames", &MemberInfoDto::BattleTimesRes}};
    StoreNowOrLater([] {
        MemberInfo::Change([](MemberInfoDto& member) {
            for (const auto& [task, total] : shown) {
                const TaskConditionDto* counted = GetMemberTaskConditionRecord(task);
                // A kind without a record leaves the profile's number as it was, and so does a
                // negative count.
                if (counted && counted->conditionRes >= 0) member.*total = counted->conditionRes;
            }
        });
    });
}

void TaskComponent::InitData() {
    const auto renew = [] {
        CheckDailyTask();
        CheckWeeklyTask();
    };
    renew();
    CrossDayComponent::Instance().AddCrossDayAction("quests", renew);
    progress_ = engine::Events::Subscribe<TaskRenewEventArgs>(CountAll);
    // An event that begins today, or opens for the player, counts that they are here.
    runs_ = engine::Events::Subscribe<RunEventArgs>([](const RunEventArgs&) { Did(Deed::Login); });
    unlocks_ = engine::Events::Subscribe<SyncGameInfoUnlockModelEventArgs>([](const auto&) { Did(Deed::Login); });
    CrossDayComponent::Instance().AddCrossDayAction("login", [] { Did(Deed::Login); });
}

void TaskComponent::CheckDailyTask() {
    DBComponent::Together([] {
        // The new day, the removal and the points belong in one Together: if the day began without
        // the rest, yesterday's counts would stay until the next one.
        if (!QuestPeriods::Instance().BeginDay()) return;
        Collection<TaskConditionDto>::RemoveIf([](const TaskConditionDto& task) { return IsDaily(task.key); });
        MaterialDataManager::SetMaterialCount(EnumMaterial::DailyActivation, 0);  // what opens the day's boxes
    });
}

void TaskComponent::CheckWeeklyTask() {
    DBComponent::Together([] {
        QuestPeriods::KeepMondays();
        const auto weeks = GiftBagService::GetActivity(QuestPeriods::Weeks, true, true);
        // Without a running week activity nothing is removed, and the weekly counts go on.
        if (!weeks || !QuestPeriods::Instance().BeginWeek(weeks->LoopCount + 1)) return;
        Collection<TaskConditionDto>::RemoveIf([](const TaskConditionDto& task) { return IsWeekly(task.key); });
        MaterialDataManager::SetMaterialCount(EnumMaterial::WeeklyActivation, 0);
    });
}

void TaskComponent::CountAll(const TaskRenewEventArgs& progress) {
    // The event is captured by value because the work may run after this call has returned.
    StoreNowOrLater([progress] {
        // Before counting: the first deed of a new day would otherwise be added to the old record
        // and then be removed with it.
        CheckDailyTask();
        CheckWeeklyTask();
        for (const FireTaskConditionDto& part : progress.FireTaskConditionDtos) {
            const std::string task(rec::NameOf(part.taskEnum));
            if (!Rests(task)) Count(task, part.condition, progress.OnceADay);
        }
    });
    Fire(DotsChanged{});
}

}  // namespace kelvrax
