/*
 * Gathers the team, talents, gear, artifacts and blessings with which a wave was reached into one
 * summary. It reads the battle for the team and its talents and the player's current data for the
 * rest, so it has to be made while both still match the wave. The town's talents are counted once
 * for each element in the team, with the level of the tree in front.
 */
#include "modes/league/ChampionSummary.h"

#include "battle/LevelControl.h"
#include "battle/talents/GameTalentControl.h"
#include "data/player/artifacts/ArtifactDataManager.h"
#include "data/player/equipment/Equips.h"
#include "data/player/equipment/InscriptionDataManager.h"
#include "data/player/slimes/Slimes.h"
#include "data/tables/heroes/DataSettingEquipmentAdditionalAttribute.h"
#include "data/tables/heroes/DataTower.h"
#include "data/tables/heroes/DataTowerElementsTalents.h"
#include "engine/base/Log.h"
#include "engine/record/Json.h"
#include "modes/league/ChampionController.h"

namespace kelvrax::ChampionSummaryHandler {
namespace {

std::optional<TownTalentInfo> InfoOf(const DRTowerElementsTalents& talent) {
    const int id = talent.AdditionalAllAttributeIds;
    // The type decides in which table the id is looked up. An id that isn't found gives no value,
    // and the caller logs it. The count starts at 1 for the talent that is being read.
    if (talent.AdditionalType != 0) {
        constexpr std::size_t Longest = 38;  // else its name has to do
        const auto* skill = GetData<DataTowerElementsTalents>().GetAdditionalAttribute(id);
        if (!skill) return std::nullopt;
        // A description of 38 bytes is still used; from 39 on the name takes its place. size()
        // counts bytes, so letters outside ASCII reach the limit sooner.
        return TownTalentInfo{id, skill->Describe.size() > Longest ? skill->Name : skill->Describe, 1};
    }
    const auto rows = GetData<DataSettingEquipmentAdditionalAttribute>().getEquipAdditionalAttributes({id});
    return rows.empty() ? std::nullopt : std::optional(TownTalentInfo{id, rows.front()->Describe, 1});
}

// All that is worn, and the runes on it
void AddGear(ChampionSummaryDto& summary) {
    std::vector<MemberWearEquip> worn;
    for (const auto& [id, piece] : MemberEquipDataManager::Worn::All()) worn.push_back(piece);
    // With nothing worn, both equips and runes stay unset instead of becoming empty lists.
    if (worn.empty()) return;
    std::vector<RuneInfo>& runes = summary.runes.emplace();
    for (const MemberWearEquip& piece : worn)
        for (const MemberInscriptionDto& rune :
             InscriptionDataManager::ListByEquipPartId(static_cast<EquipPartEnum>(std::atoi(piece.Key.c_str()))))
            runes.push_back({rune.Id, rune.InscriptionId, static_cast<int>(rune.EquipPartId)});
    summary.equips = worn;
}
void AddArtifacts(ChampionSummaryDto& summary) {
    // Unlike the runes, this list is always set, even if no artifact is bound to the team. Its
    // order follows the team.
    std::vector<MemberArtifactInfo>& artifacts = summary.artifacts.emplace();
    for (const int slime : summary.towerList)
        for (const auto& [id, artifact] : ArtifactDataManager::Artifacts::All())
            if (artifact.BoundTowerId == slime) artifacts.push_back(artifact);
}

}  // namespace

std::vector<TownTalentInfo> GetMergedTownTalents(int elementMaterial) {
    // The id of the entry in front, which carries the level of the tree instead of a count. It
    // must differ from all talent ids, or the search below would count a talent into it.
    constexpr int Level = -98;
    std::vector<TownTalentInfo> merged;
    for (const DRTowerElementsTalents* talent :
         GetData<DataTowerElementsTalents>().GetTowerElementsTalentsList(elementMaterial)) {
        if (merged.empty()) merged.push_back({Level, "等级", 0});
        // Talents with ids 5, 5 and 7 on layers 1, 2 and 3 give a first entry of 3, then 5 counted
        // twice and 7 once. The highest layer wins, so the order of the rows doesn't matter.
        merged.front().num = std::max(merged.front().num, talent->LayerNum);
        const auto known = std::ranges::find(merged, talent->AdditionalAllAttributeIds, &TownTalentInfo::tid);
        if (known != merged.end())
            ++known->num;
        else if (const auto info = InfoOf(*talent))
            merged.push_back(*info);
        else
            engine::Log::Error("Got unknown AdditionalAllAttributeIds from: {}", rec::ToJson(*talent));
    }
    return merged;
}

ChampionSummaryDto GetChampionSummary(int wave, const LevelControl& level) {
    const std::vector<int>& team = level.Team().TowerIdList();
    ChampionSummaryDto summary{.wave = wave,
                               .talents = TalentSummary(level.Talents().Fortress(level.Team().MainTowerId())),
                               .towerList = {team.begin(), team.end()}};
    if (const TowerDataDto* slime = MemberDataManager::GetEquipSlime()) {
        summary.slimeId = slime->TowerId;
        summary.slimeLevel = slime->CurrentLevel;
    }
    AddGear(summary);
    AddArtifacts(summary);
    summary.tmpBuff = ChampionController::GetTmpBuff();
    for (const int slime : team)
        if (const TowerData* row = GetData<DataTower>().GetTowerData(slime))
            if (!summary.townTalent.contains(row->ElementMaterialId))
                summary.townTalent[row->ElementMaterialId] = GetMergedTownTalents(row->ElementMaterialId);
    return summary;
}

}  // namespace kelvrax::ChampionSummaryHandler
