// The app's own clock, for what must not jump when the device's time is set.
#pragma once

#include "engine/base/Clock.h"

namespace kelvrax {

class TimeUtility {
public:
    static std::int64_t currentTime() { return static_cast<std::int64_t>(engine::Clock::RealNow() * 1000); }  // ms since the start
};

}  // namespace kelvrax
