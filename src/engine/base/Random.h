// The game's one source of chance, in battles too. Seeded once at the start, or by a test that wants the same battle
// again. XorShiftRandom is the same generator as a value, for rolls that must depend on nothing but their own seed.
#pragma once

#include <cstdint>

namespace kelvrax::engine {

class XorShiftRandom {
public:
    explicit constexpr XorShiftRandom(std::uint32_t seed) : state_(seed) {}
    constexpr std::uint32_t Next() {
        state_ ^= state_ << 13;
        state_ ^= state_ >> 17;
        return state_ ^= state_ << 5;
    }
    constexpr float NextFloat() { return static_cast<float>(Next() >> 8) / 16777216.0f; }  // 0 <= x < 1
    constexpr int Range(int from, int to) {                                                // from <= x < to
        const std::uint32_t bits = Next();
        if (to <= from) return from;
        return static_cast<int>(from + static_cast<std::int64_t>(bits % (static_cast<std::int64_t>(to) - from)));
    }
    constexpr std::uint32_t State() const { return state_; }

private:
    std::uint32_t state_;
};

class Random {
public:
    static void Seed(std::uint64_t seed);
    static std::uint32_t State();              // changes with each number drawn
    static float Value();                      // 0 <= x < 1
    static float Range(float from, float to);  // from <= x < to
    static int Range(int from, int to);        // from <= x < to; from when the range is empty
};

}  // namespace kelvrax::engine
