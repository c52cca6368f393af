// What the player can do with the things in the bag. Whoever knows what something is good for says so once:
//     class SpeedCards final : public MaterialUse { ... };
//     REGISTER_INSTANCE(MaterialUse, SpeedCards);
#pragma once

#include "data/player/AppMetricaDataDto.h"
#include "framework/InstanceManager.h"

namespace kelvrax {

class MaterialUse {
public:
    virtual ~MaterialUse() = default;
    virtual bool Takes(int materialId) const = 0;
    // One of it; false: not now, and the player knows why.
    virtual bool Use(int materialId, const AppMetricaDataDto& metrica) const = 0;
};

class MaterialsController {
public:
    static bool CanUseMaterial(int materialId);                                        // from the bag
    static bool UseMaterial(int materialId, const AppMetricaDataDto& metricaDataDto);  // false: nothing was used
};

}  // namespace kelvrax
