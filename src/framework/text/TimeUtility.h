// The app's own clock, for what must not jump when the device's time is set.
#pragma once

#include "engine/base/Clock.h"

namespace kelvrax {

class TimeUtility {
public:
    // Milliseconds since the start.
    static std::int64_t currentTime() { return static_cast<std::int64_t>(engine::Clock::RealNow() * 1000); }
};

}  // namespace kelvrax
