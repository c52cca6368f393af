/*
 * Checks that a GameTimer calls back once until it is reset, or once for each full period when
 * repeating, and refuses times that aren't positive.
 */
#include "battle/combat/GameTimer.h"

#include <doctest/doctest.h>

using kelvrax::GameTimer;

TEST_CASE("A timer ends once, or repeats for every period that has gone by") {
    int calls = 0;
    const auto count = [&] { ++calls; };

    GameTimer life(1);
    life.UpdateAsFinish(0.5f, count);
    CHECK(calls == 0);
    life.UpdateAsFinish(0.5f, count);
    life.UpdateAsFinish(9, count);
    CHECK(calls == 1);
    life.Reset();
    CHECK(life.IsRunning());

    GameTimer tick(1);
    // 2.5 seconds hold two whole periods, so calls goes from 1 to 3 and 0.5 is carried over.
    tick.UpdateAsRepeat(2.5f, count);
    CHECK(calls == 3);
    CHECK(tick.Time() == 0.5f);

    CHECK_THROWS_WITH(GameTimer(0), "_maxTime can not be 0 or negative");
    CHECK_THROWS_WITH(tick.AddMaxTime(-1), "_addMaxTime can not be 0 or negative");
}
