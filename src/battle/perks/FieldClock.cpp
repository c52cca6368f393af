#include "battle/perks/FieldClock.h"

#include <algorithm>

namespace kelvrax {
namespace {

constexpr float Rounding = 1e-4f;  // seconds: what ends and what repeats at the same time do so in the same frame

}  // namespace

// What starts a timer in its call sees it run from the next frame on.
void FieldClock::Advance(const BattleTime& time, bool allWait) {
    const std::size_t started = timers_.size();
    for (std::size_t i = 0; i < started; ++i) {
        const Handle timer = timers_[i];
        const bool waits = allWait && !timer->whileAllWait;
        Advance(*timer, timer->runsOn ? time.on : waits ? 0 : time.dt);
    }
    std::erase_if(timers_, [](const Handle& timer) { return timer->ended; });
}

void FieldClock::Advance(Timer& timer, float seconds) {
    if (timer.ended || seconds <= 0 || (timer.waitsWhile && *timer.waitsWhile)) return;
    timer.left -= seconds;
    while (!timer.ended && timer.left <= Rounding) {
        if (!timer.repeats) timer.ended = true;
        timer.left += timer.period;
        timer.call();
        if (timer.period <= 0) return;  // once a frame
    }
}

}  // namespace kelvrax
