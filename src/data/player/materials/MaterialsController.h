// What the player can do with the things in the bag.
#pragma once

#include "data/player/AppMetricaDataDto.h"

namespace kelvrax {

class MaterialsController {
public:
    static bool CanUseMaterial(int materialId);  // from the bag
    static bool UseMaterial(int materialId, const AppMetricaDataDto& metricaDataDto);  // false: nothing was used
};

}  // namespace kelvrax
