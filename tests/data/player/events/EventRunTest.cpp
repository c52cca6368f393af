/*
 * Checks how an event's phase follows from the server's time, and how changes of phase are noticed
 * and told. The cases set the clock by hand, then update the runs and dispatch the queued events,
 * in that order. A source supplies the current run and may also have a task that asks the server
 * before a change is told.
 */
#include "data/player/events/EventRun.h"

#include <doctest/doctest.h>

#include "Player.h"
#include "engine/app/Events.h"
#include "framework/ServerTimeComponent.h"

using namespace kelvrax;

namespace {

void Go(const char* time) {
    ServerTimeComponent::SetServerTime(DateTimeUtility::Parse(time));
}
std::int64_t At(const char* time) {
    return DateTimeUtility::Parse(time).time_since_epoch().count();
}

// Open for two days, with a late phase of 3,600,000 milliseconds, one hour, after it.
EventRun Gala() {
    return EventRun::Of("7", At("2024-05-06 00:00:00"), At("2024-05-08 00:00:00"), 3'600'000);
}

}  // namespace

TEST_CASE("a run opens, closes a little late, and is over") {
    // A phase begins exactly at its time, and the one before ends there. Before the start EndsAt
    // gives the opening. Days count from 1 and are 0 before the start.
    const struct {
        const char *now, *phase, *ends;
        int day;
    } moments[] = {{"2024-05-05 23:59:59", "Before", "2024-05-06 00:00:00", 0},
                   {"2024-05-06 00:00:00", "Open", "2024-05-08 00:00:00", 1},
                   {"2024-05-07 00:00:00", "Open", "2024-05-08 00:00:00", 2},
                   {"2024-05-08 00:00:00", "Late", "2024-05-08 01:00:00", 3},
                   {"2024-05-08 01:00:00", "Over", "2024-05-08 01:00:00", 3}};
    for (const auto& moment : moments) {
        CAPTURE(std::string(moment.now));
        Go(moment.now);
        CHECK(Gala().Now() == moment.phase);
        CHECK(Gala().EndsAt() == At(moment.ends));
        CHECK(Gala().Day() == moment.day);
    }
    CHECK(Gala().Days() == 3);  // the last one is late, and short
    CHECK(EventRun().Now() == EventRun::Unknown);
}

TEST_CASE("a new phase is told once, after the server was asked, and the next run is known by then") {
    const Player player;
    // Static, so that the lambdas can use them without captures; a coroutine could outlive what
    // its lambda captured. They are set anew below, since they would keep their values if the case
    // ran again.
    static EventRun known;
    static int asked;
    known = Gala();
    asked = 0;
    const RunSource source(
        "gala", [] { return known; },
        []() -> engine::Task<> {
            ++asked;
            // Once run 7 is over, the server knows run 8, which starts 14 days after the first.
            // Its only phase is open for a millisecond.
            if (known.Now() == EventRun::Over)
                known.id = "8", known.start += 14 * 86'400'000ll, known.phases = {{EventRun::Open, known.start + 1}};
            co_return;
        });
    std::vector<std::string> heard;
    const auto subscription = engine::Events::Subscribe<RunEventArgs>([&](const RunEventArgs& event) {
        // The event only names the source, so the run is looked up while handling it. This shows
        // that the new run is already known by then.
        heard.push_back(event.run + " " + Runs::Find(event.run).id + " " + std::string(Runs::Find(event.run).Now()));
    });
    Go("2024-05-05 23:59:59");
    // The first look notes the phase from which later changes are told.
    CHECK(Runs::Find("gala").Now() == EventRun::Before);
    CHECK(Runs::Find("nothing").Now() == EventRun::Unknown);
    for (const char* time : {"2024-05-05 23:59:59", "2024-05-06 00:00:01", "2024-05-07 00:00:00", "2024-05-08 00:00:00",
                             "2024-05-08 02:00:00", "2024-05-08 02:00:01"}) {
        Go(time);
        Runs::Instance().Update();
        engine::Events::Dispatch();
    }
    // Times within the same phase tell nothing. "Over" is never heard, because the server's answer
    // has already put run 8 in its place.
    CHECK(heard == std::vector<std::string>{"gala 7 Open", "gala 7 Late", "gala 8 Before"});
    // Asked once for each of the three changes, not on every update.
    CHECK(asked == 3);
}

TEST_CASE("who was away from one day of a war to the next hears that another one has begun") {
    const Player player;
    const RunSource source("feud", [] {
        // Each phase is given with its end: battle until 22:00, freeze until midnight, then the
        // second battle until 22:00 the next day.
        return EventRun{"7",
                        At("2024-05-06 00:00:00"),
                        {{"Battle", At("2024-05-06 22:00:00")},
                         {"Freeze", At("2024-05-07 00:00:00")},
                         {"Battle", At("2024-05-07 22:00:00")}}};
    });
    int heard = 0;
    const auto subscription = engine::Events::Subscribe<RunEventArgs>([&heard](const RunEventArgs&) { ++heard; });
    Go("2024-05-06 12:00:00");
    Runs::Find("feud");
    // The player misses the freeze: both the first and the second time fall into a phase named
    // "Battle". Comparing names alone would miss the change. The last time, a second later, must
    // not tell it again.
    for (const char* time : {"2024-05-06 18:00:00", "2024-05-07 12:00:00", "2024-05-07 12:00:01"}) {
        Go(time);
        Runs::Instance().Update();
        engine::Events::Dispatch();
    }
    CHECK(heard == 1);
}
