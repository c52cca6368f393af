/*
 * Checks two kinds of waiting by moving time by hand: a loading screen held up by named modules,
 * and a named lock that runs out by itself.
 */
#include <doctest/doctest.h>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "framework/LoadingUtil.h"
#include "framework/storage/OptimisticLock.h"

using namespace kelvrax;

TEST_CASE("a loading screen waits for the modules that asked for it, up to its limit") {
    std::string logged;
    const engine::Log::Listening listening([&](engine::LogLevel, std::string_view line) { logged += line; });
    LoadingUtil::Reset();
    CHECK_FALSE(LoadingUtil::CheckForLoading(1, 5));
    CHECK(logged.empty());

    LoadingUtil::SetModelLoading("Icons");
    LoadingUtil::SetModelLoading("Mail");
    LoadingUtil::RemoveModelLoading("Mail");
    for (int second = 1; second <= 5; ++second) CHECK(LoadingUtil::CheckForLoading(1, 5));
    // The sixth second exceeds the limit of 5, so the wait ends although Icons was never removed.
    // The log names Icons alone, since Mail had been taken off the list.
    CHECK_FALSE(LoadingUtil::CheckForLoading(1, 5));
    CHECK(logged == "Modules Icons are not ready when exit loading, waited for 6sec.");
    CHECK_FALSE(LoadingUtil::CheckForLoading(1, 5));
}

TEST_CASE("a named lock belongs to its first owner until it is released or expires") {
    engine::Clock::StepFrom(0);
    OptimisticLock orders(15);
    CHECK(orders.TryAcquire("order", "a"));
    engine::Clock::Advance(10);
    CHECK(orders.TryAcquire("order", "a"));
    CHECK_FALSE(orders.TryAcquire("order", "b"));
    // b isn't the owner, so its release changes nothing.
    orders.Release("order", "b");
    CHECK(orders.IsLocked("order"));
    engine::Clock::Advance(5);  // 15 s after the first call: the second one didn't prolong it
    CHECK_FALSE(orders.IsLocked("order"));
    CHECK(orders.TryAcquire("order", "b"));
    // b took the lock at 15 s, so at 30 s it has run out and a gets it without a release.
    engine::Clock::Advance(15);
    CHECK(orders.TryAcquire("order", "a"));
    orders.Release("order", "a");
    CHECK_FALSE(orders.IsLocked("order"));
    engine::Clock::Reset();
}
