/*
 * Walks one named lock through taking, expiry and release on a clock that moves only by hand. The
 * steps build on each other: the times add up from 0, so a changed Advance shifts the later
 * expectations.
 */
#include <doctest/doctest.h>

#include "engine/base/Clock.h"
#include "framework/storage/OptimisticLock.h"

using namespace kelvrax;

TEST_CASE("a named lock belongs to its first owner until it is released or expires") {
    engine::Clock::StepFrom(0);
    OptimisticLock orders(15);
    CHECK(orders.TryAcquire("order", "a"));
    engine::Clock::Advance(10);
    CHECK(orders.TryAcquire("order", "a"));
    CHECK_FALSE(orders.TryAcquire("order", "b"));
    // A release by somebody who isn't the owner is ignored, so b can't free a's lock.
    orders.Release("order", "b");
    CHECK(orders.IsLocked("order"));
    engine::Clock::Advance(5);  // 15 s after the first call: the second one didn't prolong it
    CHECK_FALSE(orders.IsLocked("order"));
    CHECK(orders.TryAcquire("order", "b"));
    // At 30 s the lock b took at 15 s has run out, so a gets it without a release.
    engine::Clock::Advance(15);
    CHECK(orders.TryAcquire("order", "a"));
    orders.Release("order", "a");
    CHECK_FALSE(orders.IsLocked("order"));
    engine::Clock::Reset();
}
