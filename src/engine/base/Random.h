// The engine's one source of chance. Seeded once at the start, or by a test that wants the same battle again.
#pragma once

#include <cstdint>

namespace kelvrax::engine {

class Random {
public:
    static void Seed(std::uint64_t seed);
    static std::uint32_t Bits();
    static float Value();                         // 0 <= x < 1
    static float Range(float from, float to);     // from <= x < to
    static int Range(int from, int to);           // from <= x < to; from when the range is empty
};

}  // namespace kelvrax::engine
