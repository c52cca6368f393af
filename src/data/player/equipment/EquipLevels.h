// The levels of equipment. They belong to the parts that pieces are worn on: a new piece goes on where the last one
// was, as far as its quality allows.
#pragma once

#include <vector>

#include "data/player/equipment/MemberEquipDto.h"
#include "data/player/rewards/RewardsDto.h"

namespace kelvrax {

class EquipLevels {
public:
    static bool CanEquipLevel(int level, int equipmentQualityId);  // the player can pay for the next one
    // Both pay for it and return the level that is reached. 0: nothing has changed.
    static int Upgradation(const MemberEquipDto& piece);
    static int OneClickupgradation(const MemberEquipDto& piece);  // as many as the player can pay

    // Back to the first level, for what the others have cost. Returns what to show; nothing: it is there already.
    static std::vector<RewardsDto> ReduceLevel(int partId);
};

}  // namespace kelvrax
