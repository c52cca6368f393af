// Tells the game when its player goes and comes back: the window was minimised, or the whole machine slept.
#pragma once

namespace kelvrax {

class Presence {
public:
    explicit Presence(double slept) : slept_(slept) {}
    void Update(bool isSeen, double slept);  // in each frame, with SleepClock::Seconds()

private:
    bool isSeen_ = true;
    double slept_;
};

}  // namespace kelvrax
