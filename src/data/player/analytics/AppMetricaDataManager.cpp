/*
 * Turns ids of materials, equipment and parts into the words that reports carry, and keeps the
 * furthest chapter of each difficulty. The naming methods look in a fixed list or a data table and
 * change nothing stored. Only UpdateChapterInfoDto writes, through ChapterInfos.
 */
#include "data/player/analytics/AppMetricaDataManager.h"

#include "data/EnumMaterial.h"
#include "data/player/MemberCoins.h"
#include "data/player/analytics/ReportCounters.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/tables/catalogue/DataMaterials.h"
#include "data/tables/equipment/DataSettingEquip.h"
#include "data/tables/equipment/DataSettingEquipmentQuality.h"
#include "engine/base/Log.h"
#include "framework/text/StringUtility.h"

namespace kelvrax {

// The fixed names win over the material table, so a listed id keeps its short word whatever its
// row is called. An id found in neither gives an empty text, which callers can replace by one of
// their own.
std::string AppMetricaDataManager::getPropNameStr(int material) {
    using namespace EnumMaterial;
    static const std::map<int, std::string> names = {{gem, "hard"},
                                                     {gold, "soft"},
                                                     {HourCoin6m, "soft_6min"},
                                                     {HourCoin12m, "soft_12min"},
                                                     {HourCoin1h, "soft_1h"},
                                                     {HourCoin30m, "soft_30min"},
                                                     {HourCoin2h, "soft_2h"},
                                                     {HourCoin3h, "soft_3h"},
                                                     {HourCoin10h, "soft_10h"},
                                                     {HourCoin30h, "soft_30h"},
                                                     {HourCoin100h, "soft_100h"},
                                                     {HourCoin1m, "soft_0.013h"},
                                                     {UpgradeCrystal, "shard_currency"},
                                                     {12001, "crystal_30"},
                                                     {12002, "crystal_60"},
                                                     {12003, "crystal_150"},
                                                     {12004, "crystal_360"},
                                                     {12005, "crystal_900"},
                                                     {12006, "crystal_2000"}};
    if (const auto name = names.find(material); name != names.end()) return name->second;
    const MaterialsData* row = GetData<DataMaterials>().GetMaterial(material);
    return row ? StringUtility::CamelCaseSpaceToSnakeCase(row->Name) : "";
}

std::int64_t AppMetricaDataManager::getPropCount(int material, std::int64_t total) {
    using namespace EnumMaterial;
    // This range test depends on the numeric order of the ids in EnumMaterial. Whatever lies
    // between the two ends, both included, is answered with the player's coins, and the given
    // total is ignored.
    if (material >= HourCoin12m && material <= HourCoin1m) return MemberDataManager::GetMemberCoin();
    // The six crystal packs likewise answer with the one HeartofCrystal count. Any other material
    // gives its own total, with a negative one raised to 0.
    if (material >= 12001 && material <= 12006) return MaterialDataManager::GetMaterialCount(HeartofCrystal);
    return std::max<std::int64_t>(total, 0);
}

std::string AppMetricaDataManager::getEquipNameStr(int equipmentId) {
    const DRSettingEquip* equip = GetData<DataSettingEquip>().FindEquipById(equipmentId);
    return equip ? StringUtility::CamelCaseSpaceToSnakeCase(equip->EquipName) : "";
}

// Goes from the quality row to its EquipmentId and lets getEquipNameStr find the name. The result
// is still empty when the quality row exists but its equipment has none.
std::string AppMetricaDataManager::getEquipNameStrByQuality(int equipmentQualityId) {
    const auto* piece = GetData<DataSettingEquipmentQuality>().FindDtoById(equipmentQualityId);
    if (piece) return getEquipNameStr(piece->EquipmentId);
    engine::Log::Debug("=========getEquipNameStrByQuality==>propCode:{}", equipmentQualityId);
    return std::to_string(equipmentQualityId);
}

const char* AppMetricaDataManager::GetEquipmentActionEquipType(int partId) {
    static constexpr const char* types[] = {"weapon", "armor", "helmet", "talisman"};
    // The words must stay in the order of the part ids that follow WUQI: WUQI + 2 gives index 2,
    // "helmet". Ids outside these four give an empty text.
    const int index = partId - static_cast<int>(EquipPartEnum::WUQI);
    return index >= 0 && index < 4 ? types[index] : "";
}

void AppMetricaDataManager::UpdateChapterInfoDto(const std::string& curMode, int currentWorldId) {
    const bool hasChapters = curMode == "Normal" || curMode == "Hard" || curMode == "Hell";
    // With chapter 5 stored, a call with 5 or 3 changes nothing, while 6 stores chapter 6.
    // LastWave then restarts at 0, because it counts within the chapter just left.
    if (!hasChapters || ChapterInfos::Find(curMode).ChapterNumber >= currentWorldId) return;
    ChapterInfos::Change(curMode, [=](ChapterInfoDto& chapter) {
        chapter.ChapterNumber = currentWorldId;
        chapter.LastWave = 0;
    });
}

}  // namespace kelvrax
