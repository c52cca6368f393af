// Time as the game sees it. The main loop (or a test) advances it once a frame; nothing else reads the system's clock,
// so a battle can be stepped and repeated exactly.
#pragma once

#include <cstdint>

namespace kelvrax::engine {

struct FrameTime {
    float dt = 0;    // scaled by the game speed
    float real = 0;  // unscaled
};

class Clock {
public:
    // Begins the next frame, one of so many for the same picture.
    static void Advance(float realSeconds, int steps = 1);
    static FrameTime Frame();  // of the current frame
    static double Now();       // scaled seconds since the start
    static double RealNow();   // unscaled seconds since the start
    static std::int64_t FrameCount();
    static float Speed();
    static void SetSpeed(float speed);  // 0 stops game time; real time goes on
    static void Reset();                // tests begin at zero

    // The device's clock in milliseconds since 1970, UTC. After StepFrom it stands at that time and only Advance moves
    // it.
    static std::int64_t UtcMilliseconds();
    static void StepFrom(std::int64_t utcMilliseconds);
};

}  // namespace kelvrax::engine
