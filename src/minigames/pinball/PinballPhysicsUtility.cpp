/*
 * Pure calculations on speed and position, without state, so the same input gives the same answer.
 */
#include "minigames/pinball/PinballPhysicsUtility.h"

#include <algorithm>

namespace kelvrax::PinballPhysicsUtility {
namespace {

constexpr float Nothing = 1e-5f;  // shorter than this is no way

}  // namespace

engine::Vec2 ClampVelocity(engine::Vec2 velocity, float maxSpeed) {
    // A limit of 0 or less stops the ball.
    if (maxSpeed <= 0) return {};
    const float speed = velocity.Length();
    return speed <= maxSpeed ? velocity : velocity * (maxSpeed / speed);
}

bool IsSpeedBelowThreshold(engine::Vec2 velocity, float threshold) {
    // The floor lets a threshold of 0 still recognise a ball at rest, as no length is below 0.
    return velocity.Length() < std::max(threshold, Nothing);
}

bool IsPositionStable(engine::Vec2 previous, engine::Vec2 current, float epsilon) {
    const float way = (current - previous).Length();
    return epsilon > 0 ? way <= epsilon : way < Nothing;
}

engine::Vec2 GetDeterministicNudgeDirection(int attemptCount) {
    constexpr engine::Vec2 ways[] = {{1, 0.35f}, {-1, 0.35f}, {0.6f, 0.8f}, {-0.6f, 0.8f}};
    // Attempt 5 gives 5 % 4 = 1, to the left; scaling to length 1 makes all nudges equally strong.
    const engine::Vec2 way = ways[std::abs(attemptCount) % 4];
    return way * (1 / way.Length());
}

bool IsOutOfBounds(engine::Vec2 position, const engine::Rect& boardBounds, float failY) {
    return position.y < failY || !boardBounds.Contains(position);
}

}  // namespace kelvrax::PinballPhysicsUtility
