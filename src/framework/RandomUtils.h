// Chance in the game's own words. Both draw from the engine's one generator, so a seeded battle repeats itself exactly.
#pragma once

#include "engine/base/Random.h"

namespace kelvrax {

class RandomUtils : public engine::Random {
public:
    static int Next(int maxValue) { return Range(0, maxValue); }
    static double NextDouble() { return Value(); }
    static float NextFloat() { return Value(); }
    static bool Chance(double p) { return Value() < p; }  // one draw: 0 never, 1 always
};

class RandomHelper {
public:
    static int RandomNumber(int lower, int upper) { return engine::Random::Range(lower, upper); }
    static int RandomRate() { return engine::Random::Range(1, 101); }
};

}  // namespace kelvrax
