// The time that battle timers and creation times go by: the device's clock, or the steps alone while a battle is
// stepped.
#pragma once

#include "engine/base/Clock.h"

namespace kelvrax {

class TimeHelper {
public:
    static std::int64_t Now() { return engine::Clock::UtcMilliseconds(); }
};

}  // namespace kelvrax
