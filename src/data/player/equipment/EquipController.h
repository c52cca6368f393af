// Levels of equipment belong to the part that it is worn on, and reach as far as the quality of the piece allows.
#pragma once

namespace kelvrax {

class EquipController {
public:
    static int GetEquipPartevelByQuality(int partId, int equipmentQualityId);
};

}  // namespace kelvrax
