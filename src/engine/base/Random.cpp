#include "engine/base/Random.h"

namespace kelvrax::engine {
namespace {

std::uint64_t state = 0x9e3779b97f4a7c15;

}  // namespace

void Random::Seed(std::uint64_t seed) { state = seed; }

// SplitMix64: small, fast, the same on every machine.
std::uint32_t Random::Bits() {
    std::uint64_t z = state += 0x9e3779b97f4a7c15;
    z = (z ^ z >> 30) * 0xbf58476d1ce4e5b9;
    z = (z ^ z >> 27) * 0x94d049bb133111eb;
    return static_cast<std::uint32_t>((z ^ z >> 31) >> 32);
}

float Random::Value() { return static_cast<float>(Bits() >> 8) / 16777216.0f; }
float Random::Range(float from, float to) { return from + (to - from) * Value(); }

int Random::Range(int from, int to) {
    if (to <= from) return from;
    const auto span = static_cast<std::uint64_t>(static_cast<std::int64_t>(to) - from);
    return static_cast<int>(from + static_cast<std::int64_t>(Bits() * span >> 32));
}

}  // namespace kelvrax::engine
