// The chests that wait at waves of each world. They are taken in their order: whoever takes a later one gets the ones
// before it, too.
#pragma once

#include "data/player/rewards/LevelBoxDto.h"

namespace kelvrax {

class LevelBoxes {
public:
    static std::vector<LevelBoxDto> OfWorld(int worldId);
    static bool CanClaim(const std::string& mode);                 // any
    static std::vector<RewardsDto> Claim(const LevelBoxDto& box);  // what it gave
};

}  // namespace kelvrax
