/*
 * Maps the angle of a stopped arrow to a grade, and the grade to a random power within its range.
 * The grades are static constants, so the references handed out stay valid.
 */
#include "minigames/golf/GolfSwing.h"

#include "engine/base/Random.h"
#include "minigames/golf/GolfTuning.h"

namespace kelvrax {

const GolfGrade& GolfGrade::Of(float angle) {
    static constexpr GolfGrade poor{.text = "cool", .leastPower = 58.8f, .mostPower = 109, .isCheered = false};
    static constexpr GolfGrade cool{.text = "cool", .leastPower = 76.8f, .mostPower = 115.2f};
    static constexpr GolfGrade great{.text = "great", .leastPower = 97.2f, .mostPower = 118.8f};
    static constexpr GolfGrade perfect{.text = "perfect",
                                       .leastPower = 114,
                                       .mostPower = 126,
                                       .animation = "ji_perfect",
                                       .fireDelay = 1.76f,
                                       .soundAhead = 0.5f,
                                       .effectFrames = 2};
    // The bands are nested and tested from the outside in, so each test relies on those above: 45
    // is cool, 40 is great and 30 is perfect. The limits themselves belong to the better grade.
    if (angle > 48.3f || angle < 10) return poor;
    if (angle > 42 || angle < 16) return cool;
    if (angle > 32.3f || angle < 26) return great;
    return perfect;
}

GolfSwing GolfSwing::At(float angle) {
    const GolfGrade& grade = GolfGrade::Of(angle);
    // A tuned force replaces the power alone; text and timing still follow the angle.
    const float force = GolfTuning::Now().force;
    return {.angle = angle, .power = force > 0 ? force : engine::Random::Range(grade.leastPower, grade.mostPower)};
}

}  // namespace kelvrax
