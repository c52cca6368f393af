// How balls are shot and how they fly. Lengths are units of the world, 100 of the layout's.
#pragma once

#include "engine/base/Geometry.h"

namespace kelvrax {

struct PinballLaunchConfig {
    float minLaunchImpulse = 22, guaranteedExitImpulse = 22, maxLaunchImpulse = 40;
    engine::Vec2 launchDirection{0, 1};
    float nextChargeBallDelaySeconds = 0.05f;

    float ballMass = 1, gravityScale = 2, linearDamping = 0.1f, angularDamping = 0.15f, maxBallSpeed = 40;

    float stuckSpeedThreshold = 0.08f, stuckPositionEpsilon = 0.025f, stuckSeconds = 1.5f, nudgeImpulse = 1.2f;
    float maxRoundSeconds = 60;  // a ball that flies longer counts as missed
    float outOfBoundsGraceSeconds = 0.2f;
    engine::Rect boardBounds{-5.2f, -8.8f, 10.4f, 17.2f};
    float failY = -8.5f;

    float GetRandomLaunchImpulse() const;
    engine::Vec2 GetNormalizedLaunchDirection() const;  // straight up where none is given
};

}  // namespace kelvrax
