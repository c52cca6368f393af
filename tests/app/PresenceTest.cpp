/*
 * Checks that Presence moves the server time on by the time a computer has slept, and that the
 * server corrects it afterwards. Each Update gets whether the window is seen and the seconds slept
 * so far, a running total, so only its growth counts. Where no server time is known yet, the
 * computer's clock has already moved on by itself and nothing may be added.
 */
#include "app/Presence.h"

#include <doctest/doctest.h>

#include "HttpPeer.h"
#include "engine/app/Events.h"
#include "framework/ServerTimeComponent.h"
#include "framework/events/AppSeenEventArgs.h"

using namespace kelvrax;

TEST_CASE("After a night with its lid closed, a computer with the game open has the new day before its network") {
    const HttpPeer server([](const std::string&) { return HttpPeer::Ok("2024-03-02 15:00:03"); });
    // Nobody answers at this address, so the jump to the next morning can come only from the time
    // slept: 23:00 and eight hours give 07:00.
    ServerTimeComponent::SetServerURL("http://127.0.0.1:1");
    ServerTimeComponent::SetServerTime(DateTimeUtility::Parse("2024-03-01 23:00:00"));
    int returns = 0;
    const auto seen =
        engine::Events::Subscribe<AppSeenEventArgs>([&](const auto& window) { returns += window.isSeen; });
    const auto isAt = [](std::string_view time) { return ServerTimeComponent::GetServerTimeStr() == time; };
    const double before = 5000, night = 8 * 3600;  // it had slept before the game was started
    Presence presence(before);
    presence.Update(true, before);
    CHECK(isAt("2024-03-01 23:00:00"));
    presence.Update(true, before + night);
    CHECK(isAt("2024-03-02 07:00:00"));
    HttpPeer::Settle();

    presence.Update(false, before + night);  // minimised
    // The second night passes while the window isn't seen and still counts: 07:00 becomes 15:00.
    presence.Update(false, before + 2 * night);
    CHECK(isAt("2024-03-02 15:00:00"));
    ServerTimeComponent::SetServerURL(server.Url());
    presence.Update(true, before + 2 * night);
    CHECK(HttpPeer::WaitFor([&] { return isAt("2024-03-02 15:00:03"); }));
    presence.Update(true, before + 2 * night);
    engine::Events::Dispatch();
    CHECK(returns == 2);
    ServerTimeComponent::Reset();
}

TEST_CASE("After a night with its lid closed, a game that still waits for the server goes by the computer's clock") {
    ServerTimeComponent::Reset();
    const DateTime evening = ServerTimeComponent::GetServerTime();
    Presence presence(0);
    presence.Update(false, 8 * 3600);
    // Adding the night to a clock that already includes it would give eight hours too many. The
    // hour leaves room for the time the test itself takes.
    CHECK(ServerTimeComponent::GetServerTime() < evening + std::chrono::hours(1));
}
