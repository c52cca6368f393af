/*
 * Runs the steps of a program start against a clock moved by hand. A test builds StartStep objects
 * as locals, which RunAll finds without being given them, and Start::After drives the coroutine
 * for some seconds and hands back how it stands. Stored values, the order of the steps and the log
 * then tell what became of a step that fails, hangs or has to be asked again.
 */
#include "framework/StartStep.h"

#include <doctest/doctest.h>

#include "Player.h"
#include "data/player/Value.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/motion/Completion.h"
#include "engine/motion/Waits.h"
#include "framework/PlayerWork.h"

using namespace kelvrax;
using engine::Task;

namespace {

struct Start : engine::Procedure {
    std::string result = "still running";
    float done = 0;
    engine::Routines routines;

    // Turns the outcome into text: an exception that leaves RunAll becomes its message, so a test
    // has one string to compare.
    Task<> Run() {
        try {
            const std::function<void(float)> tell = [this](float now) { done = now; };
            co_await StartStep::RunAll(*this, tell);
            result = "done";
        } catch (const std::exception& error) {
            result = error.what();
        }
    }
    // Returns whatever result holds when the time is over, so a start that still waits gives
    // "still running".
    const std::string& After(float seconds) {
        engine::Clock::Reset();
        routines.Start(Run());
        for (float passed = 0; passed < seconds; passed += 0.1f) {
            engine::Clock::Advance(0.1f);
            engine::FrameWait::GoOnWithDue();
        }
        return result;
    }
};

int asked = 0;
// With asked at 0, the first call gives false (1 > 1) and the second gives true (2 > 1).
Task<bool> AnswerTheSecondTime() {
    co_return ++asked > 1;
}

Task<> Never() {
    const engine::Completion<> nobody;
    co_await nobody;
}

}  // namespace

TEST_CASE("Steps in a row are stored at once, and one that fails leaves nothing of its own") {
    const Player file;
    const Value<int> kept{"start.kept"}, lost{"start.lost"}, later{"start.later"};
    const StartStep first(StartTurn::Member, "a", [&] { kept.Set(1); });
    const StartStep broken(StartTurn::Member, "b", [&] {
        // Written before the throw, so the 0 read below shows that the failed step's own write is
        // undone while kept stays.
        lost.Set(1);
        throw std::runtime_error("no such record");
    });
    const StartStep second(StartTurn::Worlds, "c", [&] {
        CHECK(DBComponent::InTransaction());
        later.Set(1);
    });
    Start start;
    start.After(1);
    CHECK(kept.Get() == 1);
    CHECK(lost.Get() == 0);
    CHECK(later.Get() == 1);
}

TEST_CASE("Steps of the start run in their order, and only a required one may end it") {
    const Player file;
    std::string order, logged;
    const engine::Log::Listening listening([&](engine::LogLevel, std::string_view line) { logged += line; });
    const StartStep last(StartTurn::Settling, "c", [&] { order += "last "; });
    const StartStep first(StartTurn::Migrations, "b", [&] { order += "first "; });
    const StartStep broken(StartTurn::Migrations, "the broken one", [&] {
        order += "broken ";
        throw std::runtime_error("no such record");
    });
    // It hangs for good, yet loaded, of the same turn, still gets to run.
    const StartStep stuck(StartTurn::Loads, "the stuck one", Never);
    const StartStep loaded(StartTurn::Loads, "a", [&] { order += "loaded"; });

    SUBCASE("What the player can do without is left out") {
        Start start;
        CHECK(start.After(5) == "still running");
        CHECK(start.done < 1);
        CHECK(start.done > 0.5f);
        CHECK(order == "first broken last loaded");
        order.clear();
        // One second beyond Patience the hanging step has been given up, and the start ends
        // normally.
        CHECK(Start().After(StartStep::Patience + 1) == "done");
        CHECK(logged.find("the broken one failed: no such record") != logged.npos);
        CHECK(logged.find("the stuck one failed") != logged.npos);
    }
    SUBCASE("Without what they need the start ends") {
        const StartStep needed(
            StartTurn::Repairs, "d", [] { throw std::runtime_error("the file is full"); }, StartStep::Required);
        CHECK(Start().After(1) == "the file is full");
        // "last" is missing because Settling comes after Repairs, where the exception ended the
        // start.
        CHECK(order == "first broken ");
    }
}

TEST_CASE("What got no answer at the start is asked again while the player plays, until there is one") {
    const Player file;
    asked = 0;
    const StartStep load(StartTurn::Member, "a", AnswerTheSecondTime);
    Start().After(1);
    CHECK(asked == 1);
    PlayerWork::Start();
    // Three rounds leave room for a third question, so the count of 2 shows that a true answer
    // ends the asking.
    for (int i = 0; i < 3; ++i) PlayerWork::Run({.dt = 31, .real = 31});
    PlayerWork::Stop();
    CHECK(asked == 2);
}
