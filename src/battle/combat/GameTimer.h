// Counts the time that its owner gives it, once or again and again:
//   life_.UpdateAsFinish(dt, [&] { End(); });       at the end of its time, once
//   tick_.UpdateAsRepeat(dt, [&] { Hurt(); });      for each period that has gone by, also within a long frame
#pragma once

#include <stdexcept>

namespace kelvrax {

class GameTimer {
public:
    explicit GameTimer(float seconds) { SetMaxTime(seconds); }

    float MaxTime() const { return maxTime_; }
    float Time() const { return time_; }
    bool IsRunning() const { return time_ < maxTime_; }
    bool IsFinished() const { return !IsRunning(); }

    void Reset() { time_ = 0; }
    void SetMaxTime(float seconds) {
        if (!(seconds > 0)) throw std::invalid_argument("_maxTime can not be 0 or negative");
        maxTime_ = seconds;
    }
    void AddMaxTime(float seconds) {
        if (!(seconds > 0)) throw std::invalid_argument("_addMaxTime can not be 0 or negative");
        maxTime_ += seconds;
    }

    template <class F>
    void UpdateAsFinish(float dt, F&& onFinish) {
        if (IsFinished()) return;
        time_ += dt;
        if (IsFinished()) onFinish();
    }
    template <class F>
    void UpdateAsRepeat(float dt, F&& onRepeat) {
        time_ += dt;
        while (IsFinished()) {
            time_ -= maxTime_;
            onRepeat();
        }
    }

private:
    float maxTime_ = 0, time_ = 0;
};

}  // namespace kelvrax
