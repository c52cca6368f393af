// The balls on the pinball table. One hangs on the spring; shot, it flies until something swallows it or it is missed.
// One that lies still somewhere is pushed on. The layout says what they meet, the screen what that brings:
//     PinballTable table(space, config);
//     table.onEnd = [](PinballBall& ball, std::string_view where) { … };  // a zone's kind, "OutOfBounds",
//     "MaxRoundSeconds" table.Launch(table.Put(seat), config.GetRandomLaunchImpulse());
#pragma once

#include <functional>
#include <memory>
#include <string_view>
#include <vector>

#include "engine/app/View.h"
#include "engine/physics/Space.h"
#include "minigames/pinball/PinballLaunchConfig.h"

namespace kelvrax {

struct PinballBall final : engine::Trackable {
    engine::Ref<engine::Ball> body;
    engine::Ref<engine::View> view;  // that shows it, if any
    int LaunchSeq = 0;               // the number of its launch
    bool launched = false;

    float stuckSeconds = 0, lastWallHitSoundTime = -1;
    int nudgeAttempts = 0;
    engine::Vec2 lastStableCheckPosition;
};

class PinballTable {
public:
    static constexpr float BallRadius = 0.26f;
    static constexpr engine::Space::Rules Rules{.ballsMeet = false, .steps = 2};

    PinballTable(engine::Space& space, const PinballLaunchConfig& config);

    PinballBall& Put(engine::Vec2 seat);
    void Launch(PinballBall& ball, float impulse);
    void Remove(PinballBall& ball);
    void Clear();
    int Flying() const;

    std::function<void(PinballBall&, std::string_view where)> onEnd;  // it is gone after that
    std::function<void(PinballBall&, const engine::Piece&)> onTouch;

private:
    PinballBall* Find(const engine::Ball& body) const;
    void Watch(PinballBall& ball, float seconds);
    void Nudge(PinballBall& ball);
    void End(PinballBall& ball, std::string_view where);

    engine::Space& space_;
    const PinballLaunchConfig& config_;
    std::vector<std::unique_ptr<PinballBall>> balls_;
};

}  // namespace kelvrax
