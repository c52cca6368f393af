#include "engine/motion/Ease.h"

#include <cmath>
#include <numbers>

namespace kelvrax::engine {
namespace {

constexpr float BackSwing = 1.70158f;  // 10 % too far

float Sine(float t) {
    return 1 - std::cos(t * std::numbers::pi_v<float> / 2);
}
float Quad(float t) {
    return t * t;
}
float Cubic(float t) {
    return t * t * t;
}
float Quart(float t) {
    return t * t * t * t;
}
float Expo(float t) {
    return std::exp2(10 * (t - 1));
}
float Circ(float t) {
    return 1 - std::sqrt(1 - t * t);
}
float Back(float t) {
    return t * t * ((BackSwing + 1) * t - BackSwing);
}

// The In forms, in the order of the enumeration. Out is In turned round; InOut puts one after the other.
constexpr float (*curves[])(float) = {Sine, Quad, Cubic, Quart, Expo, Circ, Back};

}  // namespace

float Eased(Ease ease, float t) {
    if (t <= 0) return 0;
    if (t >= 1) return 1;
    if (ease == Ease::Linear) return t;
    const int index = static_cast<int>(ease) - 1;
    const auto in = curves[index / 3];
    if (index % 3 == 0) return in(t);
    if (index % 3 == 1) return 1 - in(1 - t);
    return t < 0.5f ? in(2 * t) / 2 : 1 - in(2 - 2 * t) / 2;
}

}  // namespace kelvrax::engine
