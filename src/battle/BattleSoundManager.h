// How heroes are heard when they shoot: the more of them stand, the quieter each is and the longer it pauses.
#pragma once

#include <span>

namespace kelvrax {

enum class EnumSound;

class BattleSoundManager {
public:
    // With the first bullet of each shot. `standing`: the ids of the heroes that are alive, in their order. From four
    // on only what they hit is heard.
    static void PlayAttackSound(EnumSound towerShootSound, int towerId, std::span<const int> standing);
};

}  // namespace kelvrax
