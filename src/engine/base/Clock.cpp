#include "engine/base/Clock.h"

#include <algorithm>
#include <atomic>
#include <chrono>
#include <optional>

#include "engine/base/ClockShift.h"

namespace kelvrax::engine {
namespace {

// A debugger's stop or a suspended laptop must not arrive as one giant step.
constexpr float LongestPicture = 0.25f;

struct State {
    FrameTime frame;
    double now = 0, realNow = 0;
    std::int64_t count = 0;
    float speed = 1;
    float share = 0;                     // s of a picture's time, for each of its frames
    std::optional<double> steppedStart;  // what the stepped clock showed when realNow was 0
};
State state;
std::atomic<std::int64_t> shift = 0;  // servers read the clock on threads of their own

}  // namespace

// The first frame of a picture brings all of its real time, so that a long stop doesn't look like many short frames.
// The others bring none, and each has the same share of the game's.
void Clock::Advance(float realSeconds, int steps) {
    if (realSeconds > 0 || steps == 1) state.share = std::min(realSeconds, LongestPicture) / static_cast<float>(steps);
    state.frame = {state.share * state.speed, realSeconds};
    state.now += state.frame.dt;
    state.realNow += realSeconds;
    ++state.count;
}

FrameTime Clock::Frame() {
    return state.frame;
}
double Clock::Now() {
    return state.now;
}
double Clock::RealNow() {
    return state.realNow;
}
std::int64_t Clock::FrameCount() {
    return state.count;
}
float Clock::Speed() {
    return state.speed;
}
void Clock::SetSpeed(float speed) {
    state.speed = std::max(speed, 0.0f);
}
void Clock::Reset() {
    state = {};
}

std::int64_t Clock::UtcMilliseconds() {
    if (state.steppedStart) return std::llround(*state.steppedStart + state.realNow * 1000);
    const auto now = std::chrono::system_clock::now().time_since_epoch();
    return std::chrono::duration_cast<std::chrono::milliseconds>(now).count() + shift;
}

void Clock::StepFrom(std::int64_t utcMilliseconds) {
    state.steppedStart = static_cast<double>(utcMilliseconds) - state.realNow * 1000;
}

void ClockShift::Set(std::int64_t milliseconds) {
    shift = milliseconds;
}
std::int64_t ClockShift::Get() {
    return shift;
}

}  // namespace kelvrax::engine
