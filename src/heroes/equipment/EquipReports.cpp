#include "heroes/equipment/EquipReports.h"

#include <algorithm>

#include "data/player/MemberInfo.h"
#include "data/player/analytics/AppMetricaDataManager.h"
#include "data/player/equipment/EquipController.h"
#include "framework/AppMetricaUtility.h"
#include "heroes/talents/TalentController.h"

namespace kelvrax {
namespace {

using Parameters = AppMetricaUtility::Parameters;

std::string GetEquipmentActionRarity(std::string quality) {
    if (quality == "LEGEND") return "legendary";
    std::ranges::transform(quality, quality.begin(), [](unsigned char letter) { return std::tolower(letter); });
    return quality;
}

const char* GetEquipmentActionEquipType(int partId) {
    static constexpr const char* types[] = {"weapon", "armor", "helmet", "talisman"};
    const int index = partId - static_cast<int>(EquipPartEnum::WUQI);
    return index >= 0 && index < 4 ? types[index] : "";
}

int LevelOf(const MemberEquipDto& piece) {
    return EquipController::GetEquipPartevelByQuality(piece.EquipmentPartId, piece.EquipmentQualityId);
}

Parameters Strength() {
    const MemberFortressDto fortress = TalentController::GetMemberFortressDto();
    return {{"slime_hp", static_cast<std::int64_t>(fortress.health)},
            {"slime_atk", static_cast<std::int64_t>(fortress.attack)}};
}

struct Levels {
    int now = 0, before = 0;
};

void Report(const char* action, const MemberEquipDto& piece, const std::string& qualityBefore, Levels levels,
            const Parameters& counts) {
    Parameters all{{"action", action},
                   {"equip_id", AppMetricaDataManager::getEquipNameStr(piece.EquipId)},
                   {"equip_type", GetEquipmentActionEquipType(piece.EquipmentPartId)},
                   {"rarity", GetEquipmentActionRarity(piece.EquipmentQuality)},
                   {"rarity_before", GetEquipmentActionRarity(qualityBefore)},
                   {"equip_lvl", levels.now},
                   {"equip_lvl_before", levels.before}};
    for (const Parameters& more : {Strength(), counts}) all.insert(all.end(), more.begin(), more.end());
    ReportEvent("equipment_action", all);
}

}  // namespace

void ReportWorn(const MemberEquipDto& piece) {
    const int level = LevelOf(piece);
    Report("equip", piece, piece.EquipmentQuality, {level, level}, {{"upgr_numbers", level - 1}, {"equip_numbers", 1}});
}

void ReportLevelUp(const MemberEquipDto& piece, int levelBefore, int level) {
    Report("upgrade", piece, piece.EquipmentQuality, {level, levelBefore},
           {{"upgr_numbers", levelBefore}, {"equip_numbers", 1}});
}

void ReportMerge(const MemberEquipDto& before, const MemberEquipDto& merged) {
    Report("merge", merged, before.EquipmentQuality, {LevelOf(merged), LevelOf(before)},
           {{"upgr_numbers", 0}, {"equip_numbers", 0}, {"merge_all", 0}, {"merge_all_num", 0}});
}

void ReportMergeAll() {
    Parameters all = Strength();
    const Parameters counts{{"action", "merge"},
                            {"upgr_numbers", 0},
                            {"equip_numbers", 0},
                            {"merge_all", 1},
                            {"merge_all_num", MemberInfo::Get().MergerAllCount}};
    all.insert(all.end(), counts.begin(), counts.end());
    ReportEvent("equipment_action", all);
}

}  // namespace kelvrax
