// The clock of a battle that has to end in time. It counts the game's time, which passes faster at higher speeds, or in
// battles against players the real one. A frame counts 0.1 s at most, so nobody loses his time to a slow moment.
//   TimeControl clock(90);  clock.Begin();      if (clock.Update(frame)) Gameover(EnumGameOverType::Fail, true);
#pragma once

#include <algorithm>

#include "engine/base/Clock.h"

namespace kelvrax {

class TimeControl {
public:
    explicit TimeControl(float limit = 0, bool real = false) : limit_(limit), left_(limit), real_(real) {}

    void Begin() {  // with all of its time
        left_ = limit_;
        runs_ = true;
    }
    void Pause() { runs_ = false; }
    void Resume() { runs_ = left_ > 0; }

    // True once: the time is up.
    bool Update(engine::FrameTime frame) {
        if (!runs_) return false;
        left_ -= std::min(real_ ? frame.real : frame.dt, LongestFrame);
        runs_ = left_ > 0;
        return !runs_;
    }

    bool Runs() const { return runs_; }
    float Limit() const { return limit_; }
    float Left() const { return std::max(left_, 0.f); }
    float GetGameSecond() const { return limit_ - Left(); }  // that have passed

private:
    static constexpr float LongestFrame = 0.1f;
    float limit_, left_;
    bool real_, runs_ = false;
};

}  // namespace kelvrax
