// How long the machine has slept since it was started, in seconds: no steady clock counts them, and so no frame.
#pragma once

namespace kelvrax::engine {

class SleepClock {
public:
    static double Seconds();
};

}  // namespace kelvrax::engine
