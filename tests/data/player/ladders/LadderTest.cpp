/*
 * Claims from a small ladder of its own while points, pass and run change underneath it. The
 * ladder reads all three through callbacks, so a case only sets the globals and asks again.
 * Claimed then reports what has been added to the two balances.
 */
#include "data/player/ladders/Ladder.h"

#include <doctest/doctest.h>

#include "Player.h"
#include "data/player/events/EventRun.h"
#include "data/player/materials/MaterialDataManager.h"

using namespace kelvrax;

namespace {

constexpr int Key = 4003, Stone = 4002;
int points = 0;
bool hasPass = false;
EventRun run;

// Track 0 is open to everyone and brings keys, track 1 needs the pass and brings stones.
const Ladder Steps{.key = "ladder test",
                   .run = "ladder test",
                   .steps =
                       [] {
                           return std::vector<LadderStep>{
                               {1, 10, {"4003&1", "4002&1"}}, {2, 20, {"4003&1", "4002&1"}}, {3, 40, {"", "4002&5"}}};
                       },
                   .reached = [] { return points; },
                   .owns = [](int track) { return track == 0 || hasPass; }};

// Returns differences, so earlier rounds don't disturb the numbers. The claim must have finished
// within Start, or the balances would be read too early.
std::pair<int, int> Claimed() {
    const int keys = MaterialDataManager::GetMaterialCount(Key), stones = MaterialDataManager::GetMaterialCount(Stone);
    engine::Routines running;
    running.Start([]() -> engine::Task<> { co_await Steps.ClaimAll(); }());
    CHECK(running.Empty());
    return {MaterialDataManager::GetMaterialCount(Key) - keys, MaterialDataManager::GetMaterialCount(Stone) - stones};
}

}  // namespace

TEST_CASE("a ladder gives what is reached and owned, each once in every run") {
    const Player player;
    // Registered under the name in Steps.run; it hands out whatever run is set at the time of
    // asking.
    const RunSource source("ladder test", [] { return run; });
    hasPass = false;
    for (const char* id : {"1", "2"}) {
        CAPTURE(std::string(id));
        run = EventRun::Of(id, 0, INT64_MAX);
        hasPass = false;
        points = 9;
        CHECK_FALSE(Steps.HasReward());
        points = 20;
        // 20 points reach the first two steps, which makes two keys and, without the pass, no
        // stones.
        CHECK(Claimed() == std::pair(2, 0));
        CHECK(Claimed() == std::pair(0, 0));
        hasPass = true;  // brings what was reached before, too
        CHECK(Claimed() == std::pair(0, 2));
        points = 100;
        CHECK(Claimed() == std::pair(0, 5));
    }
    run = EventRun::Of("3", 0, 1);
    CHECK_FALSE(Steps.HasReward());  // it is over
}

TEST_CASE("all steps take the same part of a ladder's bar") {
    // Each step fills a third, however many points it takes. At 30, two are full and the way from
    // 20 to 40 is half done, so 2.5 of 3; beyond 40 the bar stays full.
    for (const auto& [now, filled] :
         {std::pair(0, 0.0f), {5, 0.5f / 3}, {10, 1.0f / 3}, {30, 2.5f / 3}, {40, 1.0f}, {99, 1.0f}}) {
        points = now;
        CHECK(Steps.Filled() == doctest::Approx(filled));
    }
}
