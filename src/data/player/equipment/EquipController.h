// Levels of equipment belong to the part that it is worn on, and reach as far as the quality of the piece allows.
#pragma once

#include "data/player/rewards/RewardsDto.h"

namespace kelvrax {

class EquipController {
public:
    static int GetEquipPartevelByQuality(int partId, int equipmentQualityId);
    static void SaveEquipPartLevel(int partId, int level);
    // Pieces once had levels of their own. Takes them back, and gives what they had cost; nothing when there are none.
    static std::vector<RewardsDto> CheckRetrunEquipMaterialIteration33();
};

}  // namespace kelvrax
