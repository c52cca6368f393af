/*
 * Carries expeditions from creation to payment on stored tasks, day records and one progress
 * record. CheckAndResetSlimeExpedition is the heartbeat: it starts progress, opens the day,
 * settles return times, brings slimes back and fills free places; discarding, refreshing and
 * successful claims run it too. Sending fixes the return time, a returned task gets its success
 * type, and claiming pays rewards and experience, which can raise the level and so the number of
 * places. Steps that belong together run in DBComponent::Together, and events about them wait for
 * the commit.
 */
#include "town/expedition/SlimeExpeditionController.h"

#include <cmath>

#include "data/EnumMaterial.h"
#include "data/player/FixedRandom.h"
#include "data/player/boosts/Privileges.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/offers/MonthlyCards.h"
#include "data/player/rewards/Grant.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/slimes/BusySlimes.h"
#include "data/player/slimes/Slimes.h"
#include "data/player/tasks/Deeds.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/tables/heroes/DataTower.h"
#include "engine/app/Events.h"
#include "framework/events/ModeEvents.h"
#include "town/expedition/ExpeditionMaker.h"
#include "town/expedition/ExpeditionRewards.h"

namespace kelvrax {
namespace {

// The variable exists so that the call runs at startup. Slimes on expeditions then count as busy,
// which the team checks below rely on.
const bool known = BusySlimes::Add("expedition", Expeditions::Slimes);

const DataSlimeExpedition& Data() {
    return GetData<DataSlimeExpedition>();
}

AppMetricaDataDto Metrica(const char* item) {
    return {.Action = "get",
            .Screen = "slime_expedition_window",
            .Source = "slime_expedition",
            .ItemId = item,
            .Type = "material"};
}

// Level 0 means that expeditions have not begun. Any higher level returns early, so repeated
// resets leave progress alone.
void Begin() {
    if (SlimeExpeditionInfo.Get().ExpeditionLevel > 0) return;
    SlimeExpeditionInfo.Set({.ExpeditionLevel = 1, .UnlockData = ServerTimeComponent::GetServerDateStr()});
}

// Who got the privilege while slimes were away has them back earlier; who lost it waits no longer than before.
void SettleTimes() {
    const bool isPrivileged = MemberDataManager::HasExpeditionPrivilege();
    for (const SlimeExpeditionTaskDto& task : Expeditions::Open()) {
        // With the privilege, a task is due if it was not yet settled under it; without, only if
        // it has no end time. A task settled earlier thus keeps its shorter time when the
        // privilege is lost.
        const bool isLate = isPrivileged ? task.HasPrivilege == 0 : task.EndTime == 0;
        if (task.TaskState != Expeditions::Away || !isLate) continue;
        SlimeExpeditionTasks::Change(task._id, [isPrivileged](SlimeExpeditionTaskDto& settled) {
            // EndsAt hands back a stored end time unchanged, so it has to be cleared before the
            // new one is worked out.
            settled.EndTime = 0;
            settled.EndTime = ExpeditionErrand::EndsAt(settled);
            settled.HasPrivilege = isPrivileged ? 1 : 0;
        });
    }
}

void AddTasks(int count) {
    const DRSlimeExpeditionLevel* level = Data().GetSlimeExpeditionLevelData(SlimeExpeditionInfo.Get().ExpeditionLevel);
    if (!level || count < 1) return;
    const auto open = Expeditions::Open();
    ExpeditionMaker maker(ErrandDay(), open);
    // Free positions limit the number: with 6 of 8 taken, a count of 5 adds 2. The open tasks were
    // read once, so the limit does not move during the loop.
    for (int i = 0; i < std::min<int>(count, ExpeditionMaker::Positions - static_cast<int>(open.size())); ++i)
        SlimeExpeditionTasks::Add(maker.Make(*level));
}

// What is still out from other days takes places of this one.
void FillUp() {
    const int most = SlimeExpeditionController::GetAllTaskCountByExpeditionLevel();
    const int open = static_cast<int>(Expeditions::Open().size());
    // The larger of open and already created tasks counts as used. With 5 places and 2 tasks left
    // from yesterday, 3 are made; with 5 made today and 3 still open, none are.
    const int missing = most - std::max(open, SlimeExpeditionController::Today().CreateTaskCount);
    if (missing < 1) return;
    AddTasks(missing);
    SlimeExpeditionDays::Change(ErrandDay(), [=](SlimeExpeditionDayInfoDto& day) { day.CreateTaskCount += missing; });
}

void ForgetOld() {
    Expeditions::ForgetOld();
    const std::int64_t oldest = ErrandDay() - Expeditions::OldAfter;
    // A day exactly OldAfter back is kept; only earlier ones go.
    Collection<SlimeExpeditionDayInfoDto>::RemoveIf(
        [=](const SlimeExpeditionDayInfoDto& day) { return day.FreeRefreshResetDate < oldest; });
}

// Enough slimes are here to go.
bool HasTeam(const SlimeExpeditionTaskDto& task) {
    // Required elements need a real attempt at a team. Without them it is enough to count unlocked
    // slimes that are not busy.
    if (!task.Elements.empty()) return !SlimeExpeditionController::AutoSelectTowerIds(task).empty();
    const auto* quality = Data().GetSlimeExpeditionTaskQualityDataByTaskId(task.TaskLevelId);
    const auto here = std::ranges::count_if(MemberDataManager::GetAllTowerInfo(), [](const TowerDataDto* slime) {
        return slime->Unlock && BusySlimes::Where(slime->TowerId).empty();
    });
    return quality && here >= quality->SlimeCount;
}

}  // namespace

// A stored end time wins. Otherwise the hours, after the privilege of this moment, are added to
// the departure as seconds: 1.5 hours give 5400. With no quality data the end lies at INT64_MAX,
// so the task does not come due.
std::int64_t ExpeditionErrand::EndsAt(const Task& task) {
    if (task.EndTime > 0) return task.EndTime;
    const auto* quality = Data().GetSlimeExpeditionTaskQualityDataByTaskId(task.TaskLevelId);
    if (!quality) return INT64_MAX;
    const float hours = SlimeExpeditionController::GetTaskTimeConsumingByPrivilege(quality->TimeConsuming);
    return task.DispatchTime + static_cast<std::int64_t>(static_cast<double>(hours) * 3600);
}

// The outcome is written into the task here, and claiming later reports this stored value instead
// of working it out again.
void ExpeditionErrand::Returned(Task& task) {
    task.SuccessType = ExpeditionChances::GetTaskSuccessType(ReadIds(task.SelectedSlimes));
}

bool SlimeExpeditionController::IsOpen() {
    return MemberDataManager::IsUnlocked("SlimeExpedition");
}

// The order matters: Begin supplies the level and the day record exists before FillUp counts
// against them, and times are settled before ReturnAll decides who is back.
void SlimeExpeditionController::CheckAndResetSlimeExpedition() {
    if (!IsOpen()) return;
    DBComponent::Together([] {
        Begin();
        if (!SlimeExpeditionDays::Has(ErrandDay())) {
            // The empty change is there to create the day's record. Has is true from then on, so
            // old data is cleared once a day.
            SlimeExpeditionDays::Change(ErrandDay(), [](SlimeExpeditionDayInfoDto&) {});
            ForgetOld();
        }
        SettleTimes();
        if (Expeditions::ReturnAll())
            DBComponent::AfterCommit([] { engine::Fire(SlimeExpeditionRedPointChangeArgs{}); });
        FillUp();
    });
}

const SlimeExpeditionDayInfoDto& SlimeExpeditionController::Today() {
    return SlimeExpeditionDays::Find(ErrandDay());
}

// Three things light the dot: maps enough for a box, a waiting task that a team could take, or a
// trip that is over. An away task counts from its end time, even before ReturnAll has dealt with
// it.
bool SlimeExpeditionController::HasRedPoint() {
    if (!IsOpen()) return false;
    if (MaterialDataManager::GetMaterialCount(EnumMaterial::ExpeditionMap) >= OpenBoxMaterialCount) return true;
    return std::ranges::any_of(Expeditions::Open(), [](const SlimeExpeditionTaskDto& task) {
        if (task.TaskState == Expeditions::Waiting) return HasTeam(task);
        return task.TaskState != Expeditions::Away || ErrandNow() >= ExpeditionErrand::EndsAt(task);
    });
}

// Unlike the red point, this does not ask whether enough slimes are free.
bool SlimeExpeditionController::HasCanDispatchTask() {
    const auto open = Expeditions::Open();
    return std::ranges::find(open, Expeditions::Waiting, &SlimeExpeditionTaskDto::TaskState) != open.end();
}

int SlimeExpeditionController::GetTaskCountByPrivilege(int taskCount) {
    return taskCount + PrivilegeControl::GetEffectivePrivilegeValueByType(PrivilegeType::ExpeditionTaskNum);
}

// With no data for the level the answer is 4, and no privilege is added to it.
int SlimeExpeditionController::GetAllTaskCountByExpeditionLevel() {
    const auto* level = Data().GetSlimeExpeditionLevelData(SlimeExpeditionInfo.Get().ExpeditionLevel);
    return level ? GetTaskCountByPrivilege(level->TaskCount) : 4;
}

// The rate is added to 1, so a shortening privilege is negative: -0.2 turns 5 hours into 4.
float SlimeExpeditionController::GetTaskTimeConsumingByPrivilege(float hours) {
    return (1 + PrivilegeControl::GetEffectivePrivilegeRateByType(PrivilegeType::ExpeditionTaskTime)) * hours;
}

bool SlimeExpeditionController::DoDispatchTask(int taskId, const std::vector<int>& slimes) {
    bool sent = false;
    DBComponent::Together([&] {
        sent = Expeditions::Send(taskId, slimes);
        if (!sent) return;
        // Clearing both fields makes the task due in SettleTimes whether or not the privilege is
        // held. Values from an earlier trip would otherwise be kept.
        SlimeExpeditionTasks::Change(taskId,
                                     [](SlimeExpeditionTaskDto& task) { task.EndTime = task.HasPrivilege = 0; });
        SettleTimes();
    });
    return sent;
}

void SlimeExpeditionController::DoRecallTask(int taskId) {
    Expeditions::Recall(taskId);
}

void SlimeExpeditionController::DoDiscardTask(int taskId) {
    Expeditions::Drop(taskId);
    CheckAndResetSlimeExpedition();
}

// The reset first brings today's record and tasks up to date. Then waiting tasks alone are
// swapped, one for one; those away or back are untouched. AddTasks is used directly because FillUp
// would see the day's count as already reached.
void SlimeExpeditionController::DoADRefreshTaskData() {
    CheckAndResetSlimeExpedition();
    DBComponent::Together([] {
        int dropped = 0;
        for (const SlimeExpeditionTaskDto& task : Expeditions::Open()) {
            if (task.TaskState != Expeditions::Waiting) continue;
            Expeditions::Drop(task._id);
            ++dropped;
        }
        AddTasks(dropped);
        SlimeExpeditionDays::Change(ErrandDay(), [](SlimeExpeditionDayInfoDto& day) { ++day.FreeRefreshUsedCount; });
    });
}

// Experience can lift the level by several steps at once, but the level does not sink, even if the
// table gives a lower one for the same total.
void SlimeExpeditionController::CheckAndSetExpeditionLevel(SlimeExpeditionInfoDto& info, std::int64_t exp) {
    info.ExpeditionExp += exp;
    info.ExpeditionLevel = std::max(info.ExpeditionLevel, Data().GetSlimeExpeditionLevelByExp(info.ExpeditionExp));
}

SlimeExpeditionController::Claimed SlimeExpeditionController::DoTaskItemClaimReward(int taskId) {
    Claimed claimed = Expeditions::Claim(taskId, [](const SlimeExpeditionTaskDto& task) {
        const ExpeditionRewards brought = ExpeditionRewards::Of(task);
        Claimed paid{.successType = task.SuccessType};
        // The key is built from the task's day and id, so it is the same at every try. The bonus
        // below has its own prefix to keep the two payments apart.
        Grant grant(Metrica("ExpeditionTaskItem"), fmt::format("SlimeExpedition.{}.{}", task.StartTime, task._id));
        grant.Add(brought.rewards);
        paid.rewards = grant.Commit();
        if (!brought.bonus.empty()) {
            Grant more(Metrica("ExpeditionTaskItem"),
                       fmt::format("SlimeExpeditionBonus.{}.{}", task.StartTime, task._id));
            more.Add(brought.bonus);
            for (RewardsDto& reward : more.Commit()) {
                // Marked after the commit, on the rewards it returned, so that the caller can tell
                // bonus from ordinary pay in the joined list.
                reward.BonusReward = true;
                paid.rewards.push_back(std::move(reward));
            }
        }
        const auto* quality = Data().GetSlimeExpeditionTaskQualityDataByTaskId(task.TaskLevelId);
        SlimeExpeditionInfo.Change(
            [&](SlimeExpeditionInfoDto& info) { CheckAndSetExpeditionLevel(info, quality ? quality->Exp : 0); });
        // The completion belongs to the day the task was made, which may be gone by now; without
        // the check, Change could bring that record back.
        if (SlimeExpeditionDays::Has(task.StartTime))
            SlimeExpeditionDays::Change(task.StartTime, [](auto& day) { ++day.CompletedTaskCount; });
        // A task left from another day pays as usual but does not count as today's deed.
        if (task.StartTime == ErrandDay()) DBComponent::AfterCommit([] { Did(Deed::Expedition); });
        return paid;
    });
    // The level may have risen, so the reset can fill new places at once. An empty result skips
    // it.
    if (!claimed.rewards.empty()) CheckAndResetSlimeExpedition();
    return claimed;
}

// ---- the guide

SlimeExpeditionTaskDto SlimeExpeditionController::MakeGuideTask() {
    // Built in memory and not added to the stored tasks, so the caller has to carry it through to
    // the claim.
    SlimeExpeditionTaskDto task;
    task.TaskLevelId = task.TaskConfigId = 10001;
    task.TaskPosIndex = 7;
    task.StartTime = ErrandDay();
    task.Rewards = GuideReward;
    task.IsGuideTask = true;
    return task;
}

void SlimeExpeditionController::SetGuideState() {
    SlimeExpeditionInfo.Change([](SlimeExpeditionInfoDto& info) { info.GuideState = 1; });
}

// Pays once: the flag is checked here, and its change is handed to the grant instead of being made
// separately. A second call returns an empty list.
std::vector<RewardsDto> SlimeExpeditionController::DoTaskItemClaimRewardGuidie(const SlimeExpeditionTaskDto& task) {
    if (SlimeExpeditionInfo.Get().HasClaimGuideReward != 0) return {};
    Grant grant(Metrica("ExpeditionTaskItemGuide"), RewardUtil::GetUniqCode("SlimeExpedition.Guide"));
    grant.Add(ExpeditionRewards::Of(task).rewards);
    grant.With([] { SlimeExpeditionInfo.Change([](SlimeExpeditionInfoDto& info) { info.HasClaimGuideReward = 1; }); });
    return grant.Commit();
}

// Has a flag of its own, so this reward can still be paid when the one for the guide's task
// already was.
std::vector<RewardsDto> SlimeExpeditionController::DoClaimGuidieCompletedRewardsDtos() {
    if (SlimeExpeditionInfo.Get().HasClaimGuideCompleteReward != 0) return {};
    Grant grant(Metrica("ExpeditionTaskItem"), RewardUtil::GetUniqCode("SlimeExpedition.GuideCompleted"));
    grant.Add(RewardUtil::Read(GuideCompletedReward));
    grant.With(
        [] { SlimeExpeditionInfo.Change([](SlimeExpeditionInfoDto& info) { info.HasClaimGuideCompleteReward = 1; }); });
    return grant.Commit();
}

// Pays what a player who reached the guide state has not yet received. It can be called again and
// again, since each of the two claims checks its own flag.
void SlimeExpeditionController::CheckGuideRewards() {
    if (SlimeExpeditionInfo.Get().GuideState == 0) return;
    SlimeExpeditionTaskDto task = MakeGuideTask();
    task.SelectedSlimes = std::to_string(GuideSlime);
    DoTaskItemClaimRewardGuidie(task);
    DoClaimGuidieCompletedRewardsDtos();
}

// ---- the box of the maps

engine::Task<std::vector<RewardsDto>> SlimeExpeditionController::DoOpenBoxClaimReward() {
    const AppMetricaDataDto from{"use", "slime_expedition", "slime_expedition_open_box", "SlimeExpeditionBox",
                                 "material"};
    auto paid = co_await Wallet::Pay(EnumMaterial::ExpeditionMap, OpenBoxMaterialCount, from);
    if (!paid) co_return std::vector<RewardsDto>();
    const auto& boxes = Data().FindAllSlimeExpeditionBoxs();
    // Rounding keeps the weights whole: a product that lands at 28.9999 becomes 29, where a bare
    // cast would give 28.
    const auto weight = [](const DRSlimeExpeditionBoxs& box) {
        return static_cast<int>(std::lround(box.Probability * 100));
    };
    int sum = 0;
    for (const DRSlimeExpeditionBoxs& box : boxes) sum += weight(box);
    int drawn = FixedRandom::Take("slimeExpedition.openBox").Next(sum);
    // Subtracts weights until the number falls below zero. With weights 50, 30 and 20, a draw of
    // 60 leaves 10 after the first box and -20 after the second, which wins. A box of weight 0
    // cannot win.
    const auto prize = std::ranges::find_if(boxes, [&](const auto& box) { return (drawn -= weight(box)) < 0; });
    if (prize == boxes.end()) co_return std::vector<RewardsDto>();  // the maps go back
    // The payment moves into the grant, which ties the spent maps to the prize.
    Grant grant(std::move(paid), RewardUtil::GetUniqCode("SlimeExpeditionBox"));
    grant.Add(RewardUtil::Read(prize->Rewards));
    co_return grant.Commit();
}

// ---- teams

std::vector<int> SlimeExpeditionController::AutoSelectTowerIds(const SlimeExpeditionTaskDto& task) {
    const auto* quality = Data().GetSlimeExpeditionTaskQualityDataByTaskId(task.TaskLevelId);
    if (!quality) return {};
    struct Candidate {
        int id, rarity, stars, level, element;
    };
    std::vector<Candidate> candidates;
    for (const TowerDataDto* slime : MemberDataManager::GetAllTowerInfo()) {
        const TowerData* tower = GetData<DataTower>().GetTowerData(slime->TowerId);
        if (slime->Unlock && tower && BusySlimes::Where(slime->TowerId).empty())
            candidates.push_back(
                {slime->TowerId, tower->RarityLevelId, slime->Stars(), slime->CurrentLevel, tower->ElementMaterialId});
    }
    // Rarity decides first, then stars, then level, so rarity 4 with 1 star stands before rarity 3
    // with 5. Equal slimes keep the order in which they were listed.
    std::ranges::stable_sort(candidates, std::greater(),
                             [](const Candidate& slime) { return std::tuple(slime.rarity, slime.stars, slime.level); });
    const std::vector<int> required = ReadIds(task.Elements);
    std::vector<int> team, elements;
    const auto has = [](const std::vector<int>& list, int id) { return std::ranges::find(list, id) != list.end(); };
    for (const Candidate& slime : candidates) {
        if (std::ssize(team) == quality->SlimeCount) break;
        // Each element is taken once, and if the task names elements, no other will do. For
        // elements 1 and 2, candidates of 1, 1 and 2 give the first and the third.
        if (has(elements, slime.element) || (!required.empty() && !has(required, slime.element))) continue;
        team.push_back(slime.id);
        elements.push_back(slime.element);
    }
    // An incomplete team is returned as none, which is how HasTeam learns that the task cannot be
    // staffed.
    return std::ssize(team) == quality->SlimeCount ? team : std::vector<int>();
}

}  // namespace kelvrax
