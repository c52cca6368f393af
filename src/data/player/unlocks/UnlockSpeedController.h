// The faster game speed: locked for a new player until a wave of the first world, or until any later world begins.
#pragma once

namespace kelvrax {

class UnlockSpeedController {
public:
    static constexpr int totalTime = 15;  // minutes that a watched ad grants

    // Both: whether the speed is unlocked now.
    static bool SetSpeedUnlock(int wave);            // reached in the battle
    static bool SetSpeedUnlockWorldId(int worldId);  // about to be played
};

}  // namespace kelvrax
