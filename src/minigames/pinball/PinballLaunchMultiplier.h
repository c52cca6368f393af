// How many magic orbs a shot costs; what it brings is multiplied by as many. The player's choice is kept.
#pragma once

#include <cstdint>

namespace kelvrax {

enum class PinballMultiplierVisualState { Green, Purple, Gray };

class PinballLaunchMultiplier {
public:
    static void Load();
    static int Current();
    static bool IsUnlocked(int multiplier, std::int64_t ownedOrbs);
    static bool CanSelect(int multiplier, std::int64_t ownedOrbs);
    static bool CycleNext(std::int64_t ownedOrbs);              // false: there is no other
    static bool SanitizeSelectedIndex(std::int64_t ownedOrbs);  // back to one orb where the choice is too dear
    static PinballMultiplierVisualState GetButtonVisualState(std::int64_t ownedOrbs);

private:
    static void Select(int index);
    static inline int currentIndex_ = 0;
};

}  // namespace kelvrax
