/*
 * Turns what happens to the player's pieces and runes into statistics events. Wearing, levelling
 * and a single merge go through Report, which joins the piece's description, the player's strength
 * and the counts of the action into one equipment_action event. A merge of everything has no
 * single piece to describe and sends strength and counts alone, while runes have events of their
 * own. Strength and looked-up levels are read during the call, so the moment of calling decides
 * which state is reported.
 */
#include "heroes/equipment/EquipReports.h"

#include "data/player/MemberInfo.h"
#include "data/player/analytics/AppMetricaDataManager.h"
#include "data/player/analytics/ReportText.h"
#include "data/player/equipment/EquipController.h"
#include "data/player/equipment/InscriptionDataManager.h"
#include "data/player/talents/TalentController.h"
#include "framework/Statistics.h"

namespace kelvrax {
namespace {

// LEGEND is the exception that gets another word; the other qualities go out as their own name in
// lower case.
std::string GetEquipmentActionRarity(const std::string& quality) {
    return quality == "LEGEND" ? "legendary" : ReportText::Lower(quality);
}

// Looked up by part and quality, not taken from the piece's EquipLv, so two pieces that share both
// ids report the same level.
int LevelOf(const MemberEquipDto& piece) {
    return EquipController::GetEquipPartevelByQuality(piece.EquipmentPartId, piece.EquipmentQualityId);
}

Parameters Strength() {
    const MemberFortressDto fortress = TalentController::GetMemberFortressDto();
    // The casts drop any fraction, so the event carries whole numbers.
    return {{"slime_hp", static_cast<std::int64_t>(fortress.health)},
            {"slime_atk", static_cast<std::int64_t>(fortress.attack)}};
}

// Callers fill this by position with the new level first: {5, 4} is a rise from 4 to 5.
struct Levels {
    int now = 0, before = 0;
};

void Report(const char* action, const MemberEquipDto& piece, const std::string& qualityBefore, Levels levels,
            const Parameters& counts) {
    const Parameters about{{"action", action},
                           {"equip_id", AppMetricaDataManager::getEquipNameStr(piece.EquipId)},
                           {"equip_type", AppMetricaDataManager::GetEquipmentActionEquipType(piece.EquipmentPartId)},
                           {"rarity", GetEquipmentActionRarity(piece.EquipmentQuality)},
                           {"rarity_before", GetEquipmentActionRarity(qualityBefore)},
                           {"equip_lvl", levels.now},
                           {"equip_lvl_before", levels.before}};
    ReportEvent("equipment_action", about + Strength() + counts);
}

std::string EffectOf(const MemberInscriptionDto& rune) {
    return StringUtility::CamelCaseToUnderlineSnakeCase(rune.Description);
}

// Runes bypass GetEquipmentActionRarity, so theirs stays "legend" where a piece's reads
// "legendary".
std::string RarityOf(const MemberInscriptionDto& rune) {
    return StringUtility::CamelCaseToUnderlineSnakeCase(rec::NameOf(rune.InscriptionQuality));
}

std::string ListOf(const std::vector<MemberInscriptionDto>& runes) {  // "attack6:legend:1/…"
    std::string list;
    // The count is fixed at 1, so two equal runes appear as two entries. No runes give an empty
    // text.
    for (const MemberInscriptionDto& rune : runes)
        list += fmt::format("{}{}:{}:1", list.empty() ? "" : "/", EffectOf(rune), RarityOf(rune));
    return list;
}

}  // namespace

void ReportWorn(const MemberEquipDto& piece) {
    // Wearing changes neither level nor quality, so both stand for before and now. Levels count
    // from 1: a piece at level 5 has had 4 upgrades.
    const int level = LevelOf(piece);
    Report("equip", piece, piece.EquipmentQuality, {level, level}, {{"upgr_numbers", level - 1}, {"equip_numbers", 1}});
}

// The caller hands over both levels, since a lookup by part and quality could not give the earlier
// one as well. A rise from 4 to 5 sends upgr_numbers 4.
void ReportLevelUp(const MemberEquipDto& piece, int levelBefore, int level) {
    Report("upgrade", piece, piece.EquipmentQuality, {level, levelBefore},
           {{"upgr_numbers", levelBefore}, {"equip_numbers", 1}});
}

// Each level is looked up with that piece's own quality, so the two can differ although nobody
// raised a level. A merge_all of 0 tells this event from ReportMergeAll's.
void ReportMerge(const MemberEquipDto& before, const MemberEquipDto& merged) {
    Report("merge", merged, before.EquipmentQuality, {LevelOf(merged), LevelOf(before)},
           {{"upgr_numbers", 0}, {"equip_numbers", 0}, {"merge_all", 0}, {"merge_all_num", 0}});
}

void ReportMergeAll() {
    const Parameters counts{{"action", "merge"},
                            {"upgr_numbers", 0},
                            {"equip_numbers", 0},
                            {"merge_all", 1},
                            {"merge_all_num", MemberInfo::Get().MergerAllCount}};
    ReportEvent("equipment_action", Strength() + counts);
}

void ReportRune(const char* action, const MemberInscriptionDto& rune) {
    const std::string effect = EffectOf(rune);
    ReportEvent("rune_action",
                {{"action", action},
                 {"rune_id", effect.substr(0, effect.find_first_of("+0123456789"))},
                 {"rune_type", AppMetricaDataManager::GetEquipmentActionEquipType(static_cast<int>(rune.EquipPartId))},
                 {"rune_rarity", RarityOf(rune)},
                 {"rune_effect", effect}});
}

void ReportRuneMerge(const std::vector<MemberInscriptionDto>& used, const std::vector<MemberInscriptionDto>& made) {
    ReportEvent("rune_merge", {{"runes_to_merge", ListOf(used)}, {"runes_after_merge", ListOf(made)}});
    for (const MemberInscriptionDto& rune : made) {
        // The cost is looked up by the quality one step below the made rune's, taken as that of
        // the runes that went in: a rune of quality 4 is charged as a merge of quality 3.
        const auto before = static_cast<InscriptionQualityEnum>(static_cast<int>(rune.InscriptionQuality) - 1);
        const char* part = AppMetricaDataManager::GetEquipmentActionEquipType(static_cast<int>(rune.EquipPartId));
        Statistics::Track("rune_compose", {{"target_rune_name", fmt::format("inscription_{}", rune.InscriptionId)},
                                           {"target_rune_grade", RarityOf(rune)},
                                           {"target_rune_pos", part},
                                           {"cost_item_count", InscriptionService::MergeInsCosts(before)}});
    }
}

}  // namespace kelvrax
