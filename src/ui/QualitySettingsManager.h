// How much the game draws, as the player has chosen in the settings: effects have fewer particles on slow devices.
// What the device does with ease is drawn at any choice.
#pragma once

#include <thread>

namespace kelvrax {

class QualitySettingsManager {
public:
    static constexpr int CODE_LOW = 0, CODE_MEDIUM = 1, CODE_HIGH = 3;  // as they are stored

    static void ApplyQualityLevel(int code, unsigned processors = std::thread::hardware_concurrency());

    // What the player has chosen. A negative choice is made by the device, and stored like one of an old version.
    static void ApplyStored(unsigned processors);
};

}  // namespace kelvrax
