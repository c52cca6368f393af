#include "framework/CrossDayComponent.h"

#include <doctest/doctest.h>

#include "engine/base/Clock.h"
#include "framework/ServerTimeComponent.h"

using namespace kelvrax;

TEST_CASE("A new day is told once, whatever happens on it") {
    engine::Session::End();
    engine::Clock::Reset();
    ServerTimeComponent::SetServerTime(DateTimeUtility::Parse("2024-05-01 23:59:59"));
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
    days.RemoveCrossDayAction("wheel");
    CHECK(after(86400) == "first first ");
    engine::Session::End();
    ServerTimeComponent::SetIsPaused(true);
}
