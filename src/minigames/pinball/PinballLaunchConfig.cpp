/*
 * Turns the configured numbers into a usable shot, even where limits cross or no direction is set.
 */
#include "minigames/pinball/PinballLaunchConfig.h"

#include <algorithm>

#include "framework/RandomUtils.h"

namespace kelvrax {

float PinballLaunchConfig::GetRandomLaunchImpulse() const {
    // With the defaults the range is 22 to 40.
    const float low = std::max(minLaunchImpulse, guaranteedExitImpulse);
    return RandomUtils::Range(low, std::max(maxLaunchImpulse, low));
}

engine::Vec2 PinballLaunchConfig::GetNormalizedLaunchDirection() const {
    const float length = launchDirection.Length();
    return length > 1e-5f ? launchDirection * (1 / length) : engine::Vec2{0, 1};
}

}  // namespace kelvrax
