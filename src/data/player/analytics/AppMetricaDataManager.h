// What the analytics call the player's goods.
#pragma once

#include <string>

namespace kelvrax {

class AppMetricaDataManager {
public:
    static std::string getPropNameStr(int material);  // "soft_1h"; empty: there is no such material
    static std::string getEquipNameStr(int equipmentId);
    static std::string getEquipNameStrByQuality(int equipmentQualityId);  // without a row the id itself
};

}  // namespace kelvrax
