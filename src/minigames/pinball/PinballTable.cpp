/*
 * Owns the balls and reacts to what the physics space tells of them. A ball is put on its seat and
 * held, then launched; from then on each move is watched for speed, standstill, bounds and time. A
 * zone, leaving the board or running out of time all lead to End, which tells onEnd and then
 * removes the ball. The space's callbacks hold a pointer to the table and the table refers to the
 * config, so the table must stay where it is and the config must outlive it.
 */
#include "minigames/pinball/PinballTable.h"

#include <algorithm>

#include "minigames/pinball/PinballPhysicsUtility.h"

namespace kelvrax {

PinballTable::PinballTable(engine::Space& space, const PinballLaunchConfig& config) : space_(space), config_(config) {
    space.onMove = [this](engine::Ball& body, float seconds) {
        if (PinballBall* ball = Find(body)) Watch(*ball, seconds);
    };
    space.onEnter = [this](engine::Ball& body, const engine::Piece& zone) {
        if (PinballBall* ball = Find(body)) End(*ball, zone.kind);
    };
    space.onTouch = [this](engine::Ball& body, const engine::Piece& solid, engine::Vec2) {
        PinballBall* ball = Find(body);
        if (ball && onTouch) onTouch(*ball, solid);
    };
}

PinballBall& PinballTable::Put(engine::Vec2 seat) {
    auto& ball = *balls_.emplace_back(std::make_unique<PinballBall>());
    ball.body = space_.Add(
        {
            .radius = BallRadius,
            .mass = std::max(config_.ballMass, 0.0001f),
            .surface = {.friction = 0},
            .gravity = config_.gravityScale,
            .drag = config_.linearDamping,
            .spinDrag = config_.angularDamping,
        },
        seat);
    ball.body->Hold(true);
    return ball;
}

// Speed is impulse divided by mass: 10 with a mass of 0.5 gives 20 along the launch direction. The
// lower limit for the mass is the same as in Put, which keeps the division from meeting zero.
void PinballTable::Launch(PinballBall& ball, float impulse) {
    ball.launched = true;
    ball.lastStableCheckPosition = ball.body->Position();
    ball.body->Hold(false);
    ball.body->SetVelocity(config_.GetNormalizedLaunchDirection() * (impulse / std::max(config_.ballMass, 0.0001f)));
}

void PinballTable::Remove(PinballBall& ball) {
    if (ball.body) ball.body->End();
    if (ball.view) ball.view->Hide();
    // This destroys the ball, so the reference that was passed in is dead afterwards. Body and
    // view are ended first, while they can still be reached through it.
    std::erase_if(balls_, [&ball](const auto& one) { return one.get() == &ball; });
}

void PinballTable::Clear() {
    while (!balls_.empty()) Remove(*balls_.back());
}

int PinballTable::Flying() const {
    return static_cast<int>(std::ranges::count_if(balls_, [](const auto& ball) { return ball->launched; }));
}

// Finds launched balls only. One that still hangs on the spring, or that End has already taken
// out, gets null, and the callbacks ignore it.
PinballBall* PinballTable::Find(const engine::Ball& body) const {
    const auto found =
        std::ranges::find_if(balls_, [&body](const auto& ball) { return ball->launched && ball->body.Get() == &body; });
    return found == balls_.end() ? nullptr : found->get();
}

void PinballTable::Watch(PinballBall& ball, float seconds) {
    engine::Ball& body = *ball.body;
    body.SetVelocity(PinballPhysicsUtility::ClampVelocity(body.Velocity(), config_.maxBallSpeed));
    const engine::Vec2 place = body.Position();
    // The place to compare with stays the same while the ball counts as still, so slow creeping
    // adds up until it exceeds the epsilon and restarts the clock. With a limit of 1 second and
    // steps of 0.25, the fourth still step nudges.
    if (PinballPhysicsUtility::IsSpeedBelowThreshold(body.Velocity(), config_.stuckSpeedThreshold) &&
        PinballPhysicsUtility::IsPositionStable(ball.lastStableCheckPosition, place, config_.stuckPositionEpsilon)) {
        ball.stuckSeconds += seconds;
        if (ball.stuckSeconds >= config_.stuckSeconds) Nudge(ball);
    } else {
        ball.stuckSeconds = 0;
        ball.lastStableCheckPosition = place;
    }
    // Must remain the last step, as End destroys the ball.
    if (PinballPhysicsUtility::IsOutOfBounds(place, config_.boardBounds, config_.failY)) {
        if (body.Seconds() >= config_.outOfBoundsGraceSeconds) End(ball, "OutOfBounds");
    } else if (body.Seconds() >= config_.maxRoundSeconds) {
        End(ball, "MaxRoundSeconds");
    }
}

void PinballTable::Nudge(PinballBall& ball) {
    // The clock starts again, so the next push needs the full time once more. The attempt's
    // number, from 0 on, chooses the direction.
    ball.stuckSeconds = 0;
    ball.body->Push(PinballPhysicsUtility::GetDeterministicNudgeDirection(ball.nudgeAttempts++) * config_.nudgeImpulse);
}

void PinballTable::End(PinballBall& ball, std::string_view where) {
    // The handler may remove the ball itself, for instance through Clear. The Ref is empty then,
    // and the second removal is left out. As launched is already false, Flying() no longer counts
    // this ball when the handler asks.
    const engine::Ref<PinballBall> kept = ball;
    ball.launched = false;  // whatever else it touches in this step no longer counts
    if (onEnd) onEnd(ball, where);
    if (kept) Remove(ball);
}

}  // namespace kelvrax
