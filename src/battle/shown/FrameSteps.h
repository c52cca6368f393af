// For movements that were drawn picture by picture, 60 a second: how many of these a frame stands for. They keep their
// pace at any speed of the game and on any screen, and stand still with the battle.
#pragma once

#include "engine/base/Clock.h"

namespace kelvrax {

class FrameSteps {
public:
    int Take(engine::FrameTime frame) {
        if (frame.dt <= 0) return 0;
        rest_ += frame.real * 60 + 0.01f;
        const int steps = static_cast<int>(rest_);
        rest_ = rest_ - static_cast<float>(steps) < 0.02f ? 0 : rest_ - static_cast<float>(steps);
        return steps;
    }

private:
    float rest_ = 0;
};

}  // namespace kelvrax
