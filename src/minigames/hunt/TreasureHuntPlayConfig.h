// How balls fall in the claw machine, and what its boards do with them. Lengths are units of the world.
#pragma once

#include <array>

namespace kelvrax {

struct TreasureHuntBoardConfig {
    int multiplier = 2;  // balls that come out for one that falls in
    bool canMove = false;
    float moveSpeed = 0.8f;
    int initialMoveDirection = 1;  // below 0: to the left
};

struct TreasureHuntPlayConfig {
    float ballMass = 0.9f, launchGravityScale = 0.8f, linearDamping = 0.06f, angularDamping = 0.08f;
    float colliderRadius = 0.16f;
    float maxActiveBallSeconds = 60;

    // One that lies still above the gate is pushed off what holds it.
    float stuckSpeedThreshold = 0.08f, stuckPositionEpsilon = 0.02f, stuckSeconds = 1.2f, stuckNudgeImpulse = 2;
    int stuckMinSolidContacts = 2;
    float stuckUpwardBias = 0.45f;

    float splitSpawnInterval = 0.05f;  // s between the balls that a board adds
    float splitHorizontalSpread = 0.48f, splitSideVelocitySpread = 0.6f;

    float playBoundsExtraPadding = 1.2f, extraBottomCullPadding = 3.2f;

    std::array<TreasureHuntBoardConfig, 5> boards{{
        {.multiplier = 5, .canMove = true, .moveSpeed = 1},
        {.multiplier = 5, .canMove = true, .moveSpeed = 1.2f},
        {.multiplier = 20, .canMove = true, .moveSpeed = 1.4f},
        {.multiplier = 3},
        {.multiplier = 3},
    }};
};

}  // namespace kelvrax
