/*
 * Moves a stepped clock over midnight and checks which actions CrossDayComponent runs, and how
 * often. Nothing happens by the clock alone: Update() has to be called after each step. The second
 * test lets the disk fail at that moment and checks that the day's changes are stored later.
 */
#include "framework/CrossDayComponent.h"

#include <doctest/doctest.h>

#include "FaultyDisk.h"
#include "PlayerFile.h"
#include "engine/app/Events.h"
#include "engine/base/Clock.h"
#include "framework/ServerTimeComponent.h"
#include "framework/storage/StoreNowOrLater.h"

using namespace kelvrax;

namespace {

// Ends the session on both sides of a test, so that neither the actions nor the last known day
// pass from one test to the next, and lets the clock move only when told.
struct Noon {
    Noon() {
        engine::Session::End();
        engine::Clock::Reset();
        engine::Clock::StepFrom(1'714'608'000'000);
    }
    ~Noon() { engine::Session::End(); }
};

}  // namespace

TEST_CASE("A new day is told once, whatever happens on it") {
    const Noon noon;
    const auto toMidnight = [] {
        return static_cast<float>(DateTimeUtility::GetSecondsToNextDayZeroHour(ServerTimeComponent::GetServerTime()));
    };
    engine::Clock::Advance(toMidnight() - 1);
    auto& days = CrossDayComponent::Instance();
    std::string told;
    // Throws on each new day; the other actions must run all the same.
    days.AddCrossDayAction("broken", [] { throw std::runtime_error("no"); });
    days.AddCrossDayAction("wheel", [&] { told += "first "; });
    // The name is already taken, so the first action stays and "second " is never told.
    days.AddCrossDayAction("wheel", [&] { told += "second "; });

    const auto after = [&](float seconds) {
        engine::Clock::Advance(seconds);
        days.Update();
        return told;
    };
    // From 23:59:59, five seconds lead to 00:00:04, which is still too early; two more, to
    // 00:00:06, are enough.
    CHECK(after(5) == "");  // 00:00:04
    CHECK(after(2) == "first ");
    CHECK(after(60) == "first ");
    // Two days passed in one step are told as one.
    CHECK(after(2 * 86400) == "first first ");
    // Clears the events of the earlier days before the subscription, so that only the next day is
    // counted.
    engine::Events::Dispatch();
    int screens = 0;
    const auto seen = engine::Events::Subscribe<NewDayEventArgs>([&](const NewDayEventArgs&) { ++screens; });
    days.RemoveCrossDayAction("wheel");
    CHECK(after(86400) == "first first ");
    engine::Events::Dispatch();
    CHECK(screens == 1);
}

TEST_CASE("What a new day brings comes later when the disk is full at midnight") {
    const Noon noon;
    FaultyDisk disk;
    const PlayerFile file;
    auto& days = CrossDayComponent::Instance();
    // Even an empty transaction raises the version, which makes the stored work visible below.
    days.AddCrossDayAction("quests", [] { DBComponent::Transaction([] {}); });
    const int before = DBComponent::GetDataVersion();
    disk.Set(FaultyDisk::Full);
    engine::Clock::Advance(86400);
    days.Update();
    CHECK(disk.Happened());
    disk.Set(FaultyDisk::None);
    // The day's transaction failed, so the version has not moved yet.
    CHECK(DBComponent::GetDataVersion() == before);
    StoreNowOrLater([] {});  // with it all that waits
    CHECK(DBComponent::GetDataVersion() == before + 1);
}
