// Enemies that become faster whenever so many seconds of the battle have passed, and stay so. Screens show when it
// happens next.
#pragma once

#include <algorithm>

#include "battle/enemies/EntityEnemy.h"

namespace kelvrax {

class Haste {
public:
    Haste(float period, float share) : period_(period), share_(share) {}

    float Period() const { return period_; }
    float Passed() const { return passed_; }                         // seconds since the last step
    float Left() const { return std::max(period_ - passed_, 0.f); }  // until the next one
    int Steps() const { return steps_; }
    float Share() const { return share_; }                                      // that one step makes
    float MoveSpeed() const { return share_ * static_cast<float>(steps_); }     // what all of them make
    void Resume(int steps, float passed) { steps_ = steps, passed_ = passed; }  // where an earlier battle was

    void Update(LevelControl& level, float seconds);
    void Reach(EntityEnemy& enemy) const;  // it has come

private:
    const float period_, share_;
    float passed_ = 0;
    int steps_ = 0, given_ = 0;  // that those on the field have
};

}  // namespace kelvrax
