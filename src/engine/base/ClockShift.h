// Lets developers see another day: Clock::UtcMilliseconds, and all that goes by it, is so much ahead of the device.
#pragma once

#include <cstdint>

namespace kelvrax::engine {

class ClockShift {
public:
    static void Set(std::int64_t milliseconds);
    static std::int64_t Get();
};

}  // namespace kelvrax::engine
