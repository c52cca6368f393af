/*
 * Returns an empty list, so no equipment materials come back.
 */
#include "data/player/equipment/EquipController.h"

namespace kelvrax {

std::vector<RewardsDto> EquipController::CheckRetrunEquipMaterialIteration33() {
    return {};
}

}  // namespace kelvrax
