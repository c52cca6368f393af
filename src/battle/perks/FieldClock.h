// The time of one battle. It stands still with the field, while a pause or a skill holds it; some things go on then.
// Timers run in the order in which they were started, so the same battle can be fought again.
#pragma once

#include <functional>
#include <memory>
#include <vector>

namespace kelvrax {

struct BattleTime {
    float dt = 0;    // of this frame; 0 while a skill has stopped time
    float real = 0;  // without the game's speed
    float on = 0;    // like dt, but it goes on when time is stopped: deaths, shots, who is immune
};

class FieldClock {
public:
    struct Timer {
        float left = 0, period = 0;
        bool repeats = false, runsOn = false, whileAllWait = false;
        bool ended = false;
        const bool* waitsWhile = nullptr;  // it stands still
        std::function<void()> call;
    };
    using Handle = std::shared_ptr<Timer>;

    Handle Start(Timer timer) {
        timers_.push_back(std::make_shared<Timer>(std::move(timer)));
        return timers_.back();
    }
    void Advance(const BattleTime& time, bool allWait);

private:
    static void Advance(Timer& timer, float seconds);
    std::vector<Handle> timers_;
};

}  // namespace kelvrax
