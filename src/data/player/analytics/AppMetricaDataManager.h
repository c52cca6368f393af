// What the analytics call the player's goods, and how far they know the player to be.
#pragma once

#include <cstdint>
#include <string>

namespace kelvrax {

class AppMetricaDataManager {
public:
    static std::string getPropNameStr(int material);  // "soft_1h"; empty: there is no such material
    // What the player has of it once everything is counted as what it becomes; the total is the material's own.
    static std::int64_t getPropCount(int material, std::int64_t total);
    static std::string getEquipNameStr(int equipmentId);
    static std::string getEquipNameStrByQuality(int equipmentQualityId);  // without a row the id itself
    static const char* GetEquipmentActionEquipType(int partId);           // "helmet"

    static void UpdateChapterInfoDto(const std::string& curMode, int currentWorldId);  // only ever further
};

}  // namespace kelvrax
