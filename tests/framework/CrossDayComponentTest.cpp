#include "framework/CrossDayComponent.h"

#include <doctest/doctest.h>

#include "engine/app/Events.h"
#include "engine/base/Clock.h"
#include "framework/ServerTimeComponent.h"

using namespace kelvrax;

TEST_CASE("A new day is told once, whatever happens on it") {
    engine::Session::End();
    engine::Clock::Reset();
    engine::Clock::StepFrom(1'714'608'000'000);
    const auto toMidnight = [] {
        return static_cast<float>(DateTimeUtility::GetSecondsToNextDayZeroHour(ServerTimeComponent::GetServerTime()));
    };
    engine::Clock::Advance(toMidnight() - 1);
    auto& days = CrossDayComponent::Instance();
    std::string told;
    days.AddCrossDayAction("broken", [] { throw std::runtime_error("no"); });
    days.AddCrossDayAction("wheel", [&] { told += "first "; });
    days.AddCrossDayAction("wheel", [&] { told += "second "; });

    const auto after = [&](float seconds) {
        engine::Clock::Advance(seconds);
        days.Update();
        return told;
    };
    CHECK(after(5) == "");  // 00:00:04
    CHECK(after(2) == "first ");
    CHECK(after(60) == "first ");
    CHECK(after(2 * 86400) == "first first ");
    engine::Events::Dispatch();
    int screens = 0;
    const auto seen = engine::Events::Subscribe<NewDayEventArgs>([&](const NewDayEventArgs&) { ++screens; });
    days.RemoveCrossDayAction("wheel");
    CHECK(after(86400) == "first first ");
    engine::Events::Dispatch();
    CHECK(screens == 1);
    engine::Session::End();
}
