#include "engine/device/SleepClock.h"

#include <ctime>

namespace kelvrax::engine {

double SleepClock::Seconds() {
    timespec all{}, awake{};  // in this order, so that a pause in between doesn't pass for sleep
    clock_gettime(CLOCK_BOOTTIME, &all);
    clock_gettime(CLOCK_MONOTONIC, &awake);
    return static_cast<double>(all.tv_sec - awake.tv_sec) + static_cast<double>(all.tv_nsec - awake.tv_nsec) * 1e-9;
}

}  // namespace kelvrax::engine
