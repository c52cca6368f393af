/*
 * Keeps the mine's transport tasks going, from the making of a task to the claiming of its
 * pickaxes. CheckAndRefreshTodayTasks is the upkeep: it has Transports deal with old and returning
 * tasks, then FillUp makes new ones for the places left. What counts as a taken place is decided
 * by FindTransportTasks, which the claimed count and the dot build on as well. Cancelling and
 * claiming end with the same upkeep, since both can change which places are taken.
 */
#include "town/transport/MiningTransportController.h"

#include "data/EnumMaterial.h"
#include "data/player/Dots.h"
#include "data/player/FixedRandom.h"
#include "data/player/analytics/ReportText.h"
#include "data/player/profile/ProgressRecords.h"
#include "data/player/rewards/Grant.h"
#include "data/player/slimes/BusySlimes.h"
#include "data/player/slimes/Slimes.h"
#include "framework/storage/StoreNowOrLater.h"
#include "town/errands/ErrandWork.h"
#include "town/mine/MiningReports.h"

namespace kelvrax {
namespace {

// Set up at namespace scope, so that Add runs during static initialization without a call from
// elsewhere; the two objects below work the same way.
const bool known = BusySlimes::Add("transport", Transports::Slimes);
const ErrandWork looking("transports", MiningTransportController::CheckAndRefreshTodayTasks, [] {
    using Control = MiningTransportController;
    // An OreDeepDto record is the sign that the mine is open, here as in CheckAndRefreshTodayTasks
    // and HasAvailableTaskOrReward.
    const bool isOpen = !Collection<OreDeepDto>::All().empty();
    return Transports::AreUp() || (isOpen && std::ssize(Control::FindTransportTasks()) < Control::DailyTaskCount);
});
const Dot dot("mine.transport", MiningTransportController::HasAvailableTaskOrReward);

struct Kind {
    const char *name, *description, *picture;
    const char* report;  // that a slime has left
};
constexpr Kind Kinds[] = {
    {"Miner Internship", "The Mine is recruiting new interns. Compensation will vary based on performance.",
     "module.18", "blacksmith_internship_dispatch"},
    {"Supply Transport",
     "A large stockpile of ore needs to be cleared from the mines. Transport them to the marketplace.", "big.cart",
     "material_transport_dispatch"},
    {"Urgent Order", "Blacksmiths need raw materials delivered now for urgent orders.", "module.Equip",
     "urgent_dispatch"},
    {"Furnace Trial", "A blacksmith is undergoing a trial. Help him gather suitable materials.", "fireball",
     "furnace_dispatch"},
    {"Mine Rescue", "A collapse has occurred in the mine, and emergency supplies are needed for the rescue.", "heal",
     "rescue_dispatch"}};
// Types count from 1, the array from 0. A stored type out of range still gives a valid entry: 0
// becomes the first kind, 9 the fifth, and a negative one turns huge in the cast and so ends at
// the fifth too.
const Kind& KindOf(const MiningTransportTaskDto& task) {
    return Kinds[std::clamp<std::size_t>(static_cast<std::size_t>(task.taskType), 1, std::size(Kinds)) - 1];
}

struct Quality {
    int number;
    double chance;
    int least, most;  // pickaxes
    const char* frame;

    double GetWeight() const { return chance; }
};
// The chances add up to 1, and GetWeight hands them to the weighted draw. The ranges of pickaxes
// don't overlap, so a higher quality always brings more, and takes longer.
const std::vector<Quality>& Qualities() {
    static const std::vector<Quality> all{{1, 0.1, 4, 6, "frame.COMMON"},
                                          {2, 0.3, 9, 11, "frame.GOOD"},
                                          {3, 0.4, 13, 17, "frame.RARE"},
                                          {4, 0.15, 19, 21, "frame.EPIC"},
                                          {5, 0.05, 24, 27, "frame.LEGEND"}};
    return all;
}

// Each of another kind than those that are there.
void FillUp() {
    std::vector<int> kinds{1, 2, 3, 4, 5};
    const auto tasks = MiningTransportController::FindTransportTasks();
    // Claimed tasks of today are in the list too, so their kinds don't come again on the same day.
    // With two tasks there, three kinds remain for the one that is missing.
    for (const MiningTransportTaskDto& task : tasks) std::erase(kinds, task.taskType);
    const int missing = MiningTransportController::DailyTaskCount - static_cast<int>(tasks.size());
    if (missing < 1) return;
    constexpr int MinutesPerPickaxe = 20;
    FixedRandom pickaxes = FixedRandom::Take("TransportTaskRewardRandomScene", missing);
    for (const int kind : FixedRandomUtil::EqualWeightedRandomDraw(kinds, "TransportTaskTypeRandomScene", missing)) {
        const Quality& quality = *FixedRandomUtil::WeightedRandom(Qualities(), "TransportTaskQualityRandomScene", true);
        MiningTransportTaskDto task;
        task.taskType = kind;
        task.taskQuality = quality.number;
        // The day, not the moment: FindTransportTasks compares it for equality with ErrandDay.
        task.startTime = ErrandDay();
        task.rewardIronPickaxe = pickaxes.Next(quality.least, quality.most + 1);
        // The length follows from the reward: 5 pickaxes take 5 * 20 * 60 = 6000 seconds, which is
        // 100 minutes.
        task.durationSeconds = task.rewardIronPickaxe * MinutesPerPickaxe * 60LL;
        Collection<MiningTransportTaskDto>::Add(task);
    }
}

}  // namespace

std::string MiningTransportTaskDto::Name() const {
    return std::string("Mining/") + KindOf(*this).name;
}
std::string MiningTransportTaskDto::Description() const {
    return std::string("Mining/") + KindOf(*this).description;
}
std::string MiningTransportTaskDto::Picture() const {
    return KindOf(*this).picture;
}
std::string MiningTransportTaskDto::Frame() const {
    // A quality that isn't in the table gets the frame of the first one.
    const auto found = std::ranges::find(Qualities(), taskQuality, &Quality::number);
    return found == Qualities().end() ? Qualities().front().frame : found->frame;
}

void MiningTransportController::CheckAndRefreshTodayTasks() {
    if (Collection<OreDeepDto>::All().empty()) return;
    // FillUp has to come last, because it counts the places that the two steps before it may have
    // changed.
    StoreToShow([] {
        Transports::ForgetOld();
        Transports::ReturnAll();
        FillUp();
    });
}

// A task that is out counts whatever its day; others count only on their own day and unless
// dropped. A claimed task of today thus keeps its place until the day changes, and claiming
// doesn't bring a fourth. The result holds copies, which don't follow later changes.
std::vector<MiningTransportTaskDto> MiningTransportController::FindTransportTasks() {
    const std::int64_t today = ErrandDay();
    std::vector<MiningTransportTaskDto> tasks;
    for (const auto& [id, task] : Collection<MiningTransportTaskDto>::All())
        if (Transports::IsOut(task) || (task.startTime == today && task.taskState != Transports::Dropped))
            tasks.push_back(task);
    return tasks;
}

int MiningTransportController::GetTodayHasClaimTaskCount() {
    const auto tasks = FindTransportTasks();
    return static_cast<int>(std::ranges::count(tasks, Transports::Claimed, &MiningTransportTaskDto::taskState));
}

bool MiningTransportController::DispatchTransportTask(int taskId, int slimeId) {
    if (!Transports::Send(taskId, {slimeId})) return false;
    // Reported only after Send has accepted the slime, so a refused dispatch leaves no trace in
    // the statistics.
    mine_treasure(KindOf(*Transports::Find(taskId)).report, ReportText::OwnSlime(slimeId));
    return true;
}

void MiningTransportController::CancelTransportTask(int taskId) {
    const MiningTransportTaskDto* task = Transports::Find(taskId);
    if (!task) return;
    // A task of today is called back and can stay in the list, while one of an earlier day is
    // dropped, after which the upkeep below can fill its place.
    task->startTime == ErrandDay() ? Transports::Recall(taskId) : Transports::Drop(taskId);
    CheckAndRefreshTodayTasks();
}

std::vector<RewardsDto> MiningTransportController::ClaimTaskReward(int taskId) {
    const auto won = Transports::Claim(taskId, [](const MiningTransportTaskDto& task) {
        // The day and the task's id both go into the grant's second argument, which makes it
        // differ from task to task.
        Grant grant({.Action = "get",
                     .Screen = "slime_miningClicker_window",
                     .Source = "mining_transport",
                     .ItemId = fmt::format("MiningTransport_{}", task.startTime),
                     .Type = "material"},
                    fmt::format("MiningTransport_.{}.{}", task.startTime, task._id));
        grant.Add(EnumMaterial::OreIronPickaxe, task.rewardIronPickaxe);
        return grant.Commit();
    });
    CheckAndRefreshTodayTasks();
    return won;
}

bool MiningTransportController::HasAvailableTaskOrReward() {
    if (Collection<OreDeepDto>::All().empty()) return false;
    const auto tasks = FindTransportTasks();
    // The stored state changes only when the upkeep runs, so a slime still marked as away counts
    // as back once its time is up: sent at 1000 for 6000 seconds, it is back from 7000 on.
    const auto isBack = [](const MiningTransportTaskDto& task) {
        return task.taskState == Transports::Back ||
               (task.taskState == Transports::Away && ErrandNow() >= TransportErrand::EndsAt(task));
    };
    // An empty list in an open mine means that tasks are still to be made, which is reason enough
    // for the dot.
    if (tasks.empty() || std::ranges::any_of(tasks, isBack)) return true;
    if (std::ranges::find(tasks, Transports::Waiting, &MiningTransportTaskDto::taskState) == tasks.end()) return false;
    // A waiting task is worth a dot only if somebody can go: an unlocked slime that no errand has
    // taken.
    return std::ranges::any_of(MemberDataManager::GetAllTowerInfo(), [](const TowerDataDto* slime) {
        return slime->Unlock && BusySlimes::Where(slime->TowerId).empty();
    });
}

}  // namespace kelvrax
