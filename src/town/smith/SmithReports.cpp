/*
 * Turns a forging or a dismantling at the blacksmith into one statistics event. Forged and
 * Dismantled each write what was used and what came out as short text lists, and ReportSmith sends
 * them together with the forge level and the running counts of both actions. ReportSmith also
 * counts the use, so one call belongs to one action.
 */
#include "town/smith/SmithReports.h"

#include <algorithm>

#include "data/EnumMaterial.h"
#include "data/player/analytics/AppMetricaDataManager.h"
#include "data/player/analytics/ReportCounters.h"
#include "data/player/analytics/ReportText.h"
#include "data/player/equipment/EquipForgeController.h"
#include "framework/storage/StoreNowOrLater.h"

namespace kelvrax::SmithReports {
namespace {

// The lambda may be kept for later and holds only the pointer, so `action` has to outlive the
// call; both callers pass string literals. It is also the key of the counter, and the names read
// for `action_num` must match it. With 12 forgings and 3 dismantlings on record that field reads
// "12/3". Without a current forge level, `lvl` is 0.
void ReportSmith(const char* action, const std::string& used, const std::string& made) {
    StoreNowOrLater(
        [action] { BlacksmithUses::Change(action, [](VillageTowerBlacksmithDto& uses) { ++uses.Count; }); });
    const MemberEquipForgeLvDo* forge = EquipForgeController::GetCurrentLv();
    ReportEvent("village_tower_blacksmith", {{"lvl", forge ? forge->Lv : 0},
                                             {"action", action},
                                             {"items_used", used},
                                             {"new_items", made},
                                             {"action_num", fmt::format("{}/{}", BlacksmithUses::Find("forge").Count,
                                                                        BlacksmithUses::Find("dismantle").Count)}});
}

}  // namespace

void Forged(int material, const EquipForgeConsumedDto& cost, const EquipList& made) {
    std::vector<std::string> pieces;
    // Equal pieces aren't added up: two of the same kind and level give two entries, each ending
    // in ":1".
    for (const auto& piece : made)
        pieces.push_back(
            fmt::format("{}_{}:1", AppMetricaDataManager::getEquipNameStr(piece->EquipId), piece->EquipLv));
    const std::string name = ReportText::Name(AppMetricaDataManager::getPropNameStr(material));
    ReportSmith("forge", fmt::format("soft:{}/{}:{}/gear:{}", cost.Coin, name, cost.Material, cost.Fragment),
                ReportText::List(pieces));
}

void Dismantled(const EquipList& used, const EquipDismantleResult& result) {
    std::vector<std::pair<std::string, int>> counts;  // by quality, as they come
    for (const auto& piece : used) {
        const std::string quality = ReportText::Lower(piece->EquipmentQuality);
        // Looks for the quality among the pairs so far, by their first member. Rare, epic, rare
        // gives "rare:2" and then "epic:1", in the order in which they first came.
        const auto known = std::ranges::find(counts, quality, &std::pair<std::string, int>::first);
        if (known == counts.end())
            counts.emplace_back(quality, 1);
        else
            ++known->second;
    }
    std::vector<std::string> pieces, made;
    for (const auto& [quality, count] : counts) pieces.push_back(fmt::format("{}:{}", quality, count));
    made.push_back(
        fmt::format("{}:{}", AppMetricaDataManager::getPropNameStr(EnumMaterial::EquipPiece), result.FragmentCount));
    for (const MemberInscriptionDto& rune : result.Inscriptions)
        made.push_back(fmt::format("{}_{}:1", StringUtility::CamelCaseToUnderlineSnakeCase(rune.Description),
                                   ReportText::Lower(rec::NameOf(rune.InscriptionQuality))));
    ReportSmith("dismantle", ReportText::List(pieces), ReportText::List(made));
}

}  // namespace kelvrax::SmithReports
