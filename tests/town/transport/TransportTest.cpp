/*
 * Runs the daily transports of the mine through their life: offered, sent with a slime, cancelled
 * or claimed, and replaced on a later day. The Miner fixture sets the server's time, opens the
 * mine and buys slime 101, then refreshes the tasks. Pass moves the clock and refreshes again,
 * because a new time alone doesn't renew the list. The last case moves the clock without Pass, to
 * see PlayerWork notice a return by itself.
 */
#include <doctest/doctest.h>

#include <set>

#include "Player.h"
#include "data/EnumMaterial.h"
#include "data/player/Dots.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/profile/ProgressRecords.h"
#include "data/player/slimes/BusySlimes.h"
#include "data/player/slimes/Slimes.h"
#include "engine/app/Events.h"
#include "framework/PlayerWork.h"
#include "town/transport/MiningTransportController.h"

using namespace kelvrax;
using Transport = MiningTransportController;

namespace {

constexpr int Day = 86400;

struct Miner : Player {
    Miner() {
        ServerTimeComponent::SetServerTime(DateTimeUtility::Parse("2030-05-01 08:00:00"));
        Transport::CheckAndRefreshTodayTasks();
        REQUIRE(Transport::FindTransportTasks().empty());  // he hasn't been in the mine
        // The refresh before this had to yield nothing, so a second one is needed once the mine
        // has its record.
        Collection<OreDeepDto>::Add({});
        MemberDataManager::BoughtSlime(101);
        Transport::CheckAndRefreshTodayTasks();
    }
    static void Pass(std::int64_t seconds) {
        ServerTimeComponent::SetServerTime(ServerTimeComponent::GetServerTime() + std::chrono::seconds(seconds));
        Transport::CheckAndRefreshTodayTasks();
    }
    static int Pickaxes() { return MaterialDataManager::GetMaterialCount(EnumMaterial::OreIronPickaxe); }
    // A copy of the ids, so a loop over it stays valid while transports are sent, cancelled or
    // replaced.
    static std::set<int> Ids() {
        std::set<int> ids;
        for (const auto& task : Transport::FindTransportTasks()) ids.insert(task._id);
        return ids;
    }
};

}  // namespace

TEST_CASE_FIXTURE(Miner, "Three transports of different kinds a day; each pickaxe takes twenty minutes") {
    std::set<int> kinds;
    for (const auto& task : Transport::FindTransportTasks()) {
        kinds.insert(task.taskType);
        // 1200 seconds are twenty minutes, so a reward of 3 pickaxes takes 3600.
        CHECK(task.durationSeconds == task.rewardIronPickaxe * 1200);
    }
    CHECK(kinds.size() == 3);
    const std::set<int> today = Ids();
    Pass(Day);
    for (const int id : Ids()) CHECK(today.count(id) == 0);
    CHECK(Ids().size() == 3);
    CHECK_FALSE(Transport::DispatchTransportTask(*today.begin(), 101));  // he was asked before midnight
}

TEST_CASE_FIXTURE(Miner, "A slime can go on any kind of transport") {
    for (int day = 0; day < 5; ++day) {
        for (const int id : Ids()) {
            REQUIRE(Transport::DispatchTransportTask(id, 101));
            // Calls 101 home, so each transport is tried with a free slime.
            Transport::CancelTransportTask(id);
        }
        Pass(Day);
    }
}

TEST_CASE_FIXTURE(Miner, "Two claims of one transport pay once, and its place goes to a new one on another day") {
    // Copied, because the task is gone from the list by the time its reward is compared.
    const MiningTransportTaskDto task = Transport::FindTransportTasks().front();
    const int before = Pickaxes();
    REQUIRE(Transport::DispatchTransportTask(task._id, 101));
    CHECK(BusySlimes::Where(101) == "transport");
    CHECK(Transport::ClaimTaskReward(task._id).empty());
    Pass(Day);
    // Finished but not claimed, it outlives midnight and takes one of the three places, so two new
    // ones join it.
    CHECK(Ids().count(task._id) == 1);
    CHECK(Ids().size() == 3);
    CHECK(Transport::HasAvailableTaskOrReward());
    // Cancelling a finished transport must change nothing; the claim after it still pays.
    Transport::CancelTransportTask(task._id);  // he was asked before it came back
    CHECK(Transport::ClaimTaskReward(task._id).size() == 1);
    CHECK(Transport::ClaimTaskReward(task._id).empty());
    CHECK(Pickaxes() == before + task.rewardIronPickaxe);
    CHECK(BusySlimes::Where(101).empty());
    CHECK(Ids().count(task._id) == 0);
    CHECK(Ids().size() == 3);
}

TEST_CASE_FIXTURE(Miner, "Who is called home can go again today; a transport of yesterday is given up") {
    const int id = *Ids().begin();
    REQUIRE(Transport::DispatchTransportTask(id, 101));
    // Refused, as 101 is already on this transport.
    CHECK_FALSE(Transport::DispatchTransportTask(id, 102));
    Transport::CancelTransportTask(id);
    CHECK(BusySlimes::Where(101).empty());
    REQUIRE(Transport::DispatchTransportTask(id, 101));
    // Three days long, so it is still under way after the one that passes. Cancelled on its own
    // day a transport stays on offer, but cancelled a day later it is dropped and a new one fills
    // its place.
    Collection<MiningTransportTaskDto>::Change(id, [](auto& task) { task.durationSeconds = 3 * Day; });
    Pass(Day);
    Transport::CancelTransportTask(id);
    CHECK(Ids().count(id) == 0);
    CHECK(Ids().size() == 3);
    Pass(9 * Day);
    // Counts the stored tasks instead of the offered ones, so old days must not pile up in the
    // collection.
    CHECK(Collection<MiningTransportTaskDto>::All().size() == 3);
}

TEST_CASE_FIXTURE(Miner, "Once all are sent the dot is out; a slime that comes back is told of at once") {
    PlayerWork::Start();
    const MiningTransportTaskDto task = Transport::FindTransportTasks().front();
    // Lets a little over a second of PlayerWork pass, then hands out the events it raised.
    const auto second = [] {
        PlayerWork::Run({1.1f, 1.1f});
        engine::Events::Dispatch();
    };
    CHECK(Dot::IsDue("mine.transport"));
    for (const int id : Ids()) REQUIRE(Transport::DispatchTransportTask(id, 101));
    for (int i = 0; i < 2; ++i) engine::Events::Dispatch();
    CHECK_FALSE(Dot::IsDue("mine.transport"));
    for (int i = 0; i < 2; ++i) second();
    CHECK_FALSE(Dot::IsDue("mine.transport"));
    // Moves on by exactly the first task's duration, which must already count as back. The others
    // may still be away; one return is enough for the dot.
    ServerTimeComponent::SetServerTime(ServerTimeComponent::GetServerTime() +
                                       std::chrono::seconds(task.durationSeconds));
    second();
    CHECK(Dot::IsDue("mine.transport"));
}
