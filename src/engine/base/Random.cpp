#include "engine/base/Random.h"

namespace kelvrax::engine {
namespace {

XorShiftRandom generator(0x9e3779b9);

}  // namespace

void Random::Seed(std::uint64_t seed) {
    // Spreads the bits: neighbouring seeds would begin with similar numbers, and 0 would stay 0.
    std::uint64_t z = seed + 0x9e3779b97f4a7c15;
    z = (z ^ z >> 30) * 0xbf58476d1ce4e5b9;
    z = (z ^ z >> 27) * 0x94d049bb133111eb;
    generator = XorShiftRandom(static_cast<std::uint32_t>(z >> 32) | 1);
}

std::uint32_t Random::State() {
    return generator.State();
}
float Random::Value() {
    return generator.NextFloat();
}
float Random::Range(float from, float to) {
    return from + (to - from) * Value();
}
int Random::Range(int from, int to) {
    return generator.Range(from, to);
}

}  // namespace kelvrax::engine
