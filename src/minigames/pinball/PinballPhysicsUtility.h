// What decides how a ball on the pinball table goes on.
#pragma once

#include "engine/base/Geometry.h"

namespace kelvrax::PinballPhysicsUtility {

engine::Vec2 ClampVelocity(engine::Vec2 velocity, float maxSpeed);
bool IsSpeedBelowThreshold(engine::Vec2 velocity, float threshold);  // threshold 0: it stands
bool IsPositionStable(engine::Vec2 previous, engine::Vec2 current, float epsilon);
engine::Vec2 GetDeterministicNudgeDirection(int attemptCount);  // right, left, up right, up left, and again
bool IsOutOfBounds(engine::Vec2 position, const engine::Rect& boardBounds, float failY);

}  // namespace kelvrax::PinballPhysicsUtility
