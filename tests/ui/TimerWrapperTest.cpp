/*
 * Runs a countdown to a time on the server's clock and a ticker in game time, each on a node of a
 * small scene. Stepped moves the clock and the scene by the same seconds. Both timers may be set
 * anew from within their own callback, and the new run has to hold.
 */
#include "ui/time/TimerWrapper.h"

#include <doctest/doctest.h>

#include "engine/base/Clock.h"
#include "engine/scene/SceneTree.h"
#include "framework/ServerTimeComponent.h"
#include "ui/time/TimeTickerWrapper.h"

using namespace kelvrax;
using engine::Clock;
using engine::Label;

namespace {

struct Stepped {
    engine::SceneTree tree;
    Stepped() {
        Clock::Reset();
        // These 1000 seconds are 1'000'000 in the milliseconds that SetEndAt takes.
        ServerTimeComponent::SetServerTime(DateTimeUtility::FromUnixTimeSeconds(1000));
    }
    ~Stepped() { Clock::Reset(); }
    void Step(float seconds) {
        // The clock goes first, so that the step already sees the new time.
        Clock::Advance(seconds);
        tree.Step({seconds, seconds});
    }
};

}  // namespace

TEST_CASE("a countdown tells what is left until the server's clock reaches its end, then hides") {
    Stepped game;
    engine::Node& node = game.tree.Overlay().NewChild();
    node.NewChild().Add<Label>("结束倒计时：");
    const Label& text = node.NewChild().Add<Label>();
    auto& timer = node.Add<TimerWrapper>();
    timer.SetEndAt(1'090'000);
    game.Step(0.01f);
    CHECK(text.Text() == "1分钟");
    timer.SetEndAt(1'090'000, {}, TimerWrapper::ClockFormat);
    game.Step(0.02f);
    CHECK(text.Text() == "00:01:29");
    game.Step(90);
    CHECK(!node.Active());

    timer.SetEndAt(1'100'000, [&] {
        timer.SetEndAt(1'200'000);
        return true;
    });
    CHECK(node.Active());
    game.Step(50);
    CHECK(node.Active());  // the new end counts, not the answer
    game.Step(1);
    // About 59 seconds are left, and the text doesn't go below one minute.
    CHECK(text.Text() == "1分钟");

    // This end has passed already; the answer false keeps the node in view.
    timer.SetEndAt(1'000'000, [] { return false; });
    game.Step(1);
    CHECK(node.Active());
    timer.SetEndAt({});
    game.Step(1);
    CHECK(!node.Active());

    timer.SetEndAtNewDay(TimerWrapper::ClockFormat);
    // From about 1143 s this passes midnight at 86,400 s. After one more second 86,256 s are left
    // to the next one, just under 23:57:36.
    game.Step(85'400);
    game.Step(1);
    CHECK(text.Text() == "23:57:35");
}

TEST_CASE("a ticker counts down in game time and calls back once") {
    Stepped game;
    engine::Node& node = game.tree.Overlay().NewChild();
    const Label& text = node.Add<Label>();
    auto& ticker = node.Add<TimeTickerWrapper>();
    ticker.ResetTicker(125.7f);
    CHECK(text.Text() == "02:05");
    int ends = 0;
    ticker.StartTicker([&] { ++ends; });
    game.Step(120);
    CHECK(text.Text() == "00:05");
    game.Step(6);
    // The end was passed one step ago, and the callback must not come again.
    game.Step(6);
    CHECK(text.Text() == "00:00");
    CHECK(ends == 1);
    ticker.ResetTicker(3);
    // The count is 1 before this, so 11 means that the inner ticker ended once.
    ticker.StartTicker([&] {
        ticker.ResetTicker(10);
        ticker.StartTicker([&] { ends += 10; });
    });
    game.Step(3);
    game.Step(10);
    CHECK(ends == 11);
}
