/*
 * Checks the random generator against known numbers and the clock against exact steps. Both Random
 * and Clock hold state common to the program, so the tests seed or reset them before use.
 */
#include <doctest/doctest.h>

#include "engine/base/Clock.h"
#include "engine/base/Random.h"

using namespace kelvrax::engine;

TEST_CASE("a seeded generator follows the xorshift steps, and its ranges keep their bounds") {
    XorShiftRandom one(1);
    // From the seed 1, the shifts by 13, 17 and 5 give 8193, 8193 and 270369.
    CHECK(one.Next() == 270369u);
    CHECK(one.Next() == 67634689u);
    XorShiftRandom whole(1);
    CHECK(whole.Range(-5, 95) == 64);  // 270369 mod 100 = 69
    CHECK(whole.Range(7, 7) == 7);
    XorShiftRandom widest(3);
    // The width of this range is 4294967295, more than a signed int can hold. The upper bound
    // itself must not come up.
    for (int i = 0; i < 1000; ++i) CHECK(widest.Range(INT32_MIN, INT32_MAX) < INT32_MAX);
}

TEST_CASE("the same seed repeats the same chances") {
    const auto draw = [] {
        Random::Seed(42);
        // Braces evaluate from left to right, so the draws come in a fixed order.
        return std::vector<float>{Random::Value(), Random::Range(2.0f, 3.0f),
                                  static_cast<float>(Random::Range(0, 1000))};
    };
    const std::vector<float> first = draw();
    CHECK(first == draw());
    CHECK(first[1] >= 2);
    CHECK(first[1] < 3);
}

TEST_CASE("a stepped clock moves only with the frames, at any game speed") {
    Clock::Reset();
    Clock::StepFrom(1'700'000'000'000);
    Clock::SetSpeed(5);
    Clock::Advance(0.016f);
    Clock::Advance(0.984f);
    // 0.016 and 0.984 seconds make 1000 milliseconds; the speed of 5 doesn't count here.
    CHECK(Clock::UtcMilliseconds() == 1'700'000'001'000);
    Clock::Reset();
    CHECK(Clock::UtcMilliseconds() > 1'700'000'001'000);
}

TEST_CASE("After a long stop the game goes on by a quarter of a second, in however many steps") {
    for (const int steps : {1, 13}) {
        Clock::Reset();
        Clock::Advance(60, steps);
        // The whole minute came with the first step, and the other twelve bring 0. Together they
        // must still give 0.25 seconds of game time, not that much for each.
        for (int i = 1; i < steps; ++i) Clock::Advance(0, steps);
        CHECK(Clock::Now() == doctest::Approx(0.25));
        CHECK(Clock::RealNow() == 60);
    }
    Clock::Reset();
}
