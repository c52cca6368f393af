/*
 * Builds a snapshot of what one slime fights with from the player's stored collections. OfPlayer()
 * fills it in one go; FollowPlan() and Wear() then swap parts of it for a saved plan, and
 * QualitiesOf() works from the worn pieces and the tables. Nothing here writes a snapshot back,
 * and later changes of the player's data don't reach its lists, so it has to be built anew after
 * them.
 */
#include "data/player/talents/Loadout.h"

#include "data/player/boosts/Privileges.h"
#include "data/player/developer/TestedBlessings.h"
#include "data/player/equipment/EquipController.h"
#include "data/player/equipment/Equips.h"
#include "data/player/equipment/GearPresets.h"
#include "data/player/equipment/InscriptionDataManager.h"
#include "data/player/relics/NatureGrimoire.h"
#include "data/player/relics/Relics.h"
#include "data/player/slimes/SlimeStars.h"
#include "data/player/slimes/Slimes.h"
#include "data/player/talents/Talents.h"
#include "data/player/town/ElementalEvolution.h"
#include "data/player/town/SlimeTown.h"
#include "data/tables/equipment/DataSettingEquip.h"
#include "data/tables/equipment/DataSettingEquipmentQuality.h"
#include "data/tables/heroes/DataTalents.h"
#include "data/tables/heroes/DataTower.h"

namespace kelvrax {
namespace {

std::vector<Loadout::Piece> Worn() {
    std::vector<Loadout::Piece> pieces;
    for (const auto& [id, worn] : MemberEquipDataManager::Worn::All()) {
        // The key holds the part number as text; one that isn't a number would give part 0.
        auto& piece = pieces.emplace_back(std::atoi(worn.Key.c_str()), worn.EquipmentQualityId, worn.GetEquipPartLv());
        for (const auto& rune : InscriptionDataManager::ListByEquipPartId(static_cast<EquipPartEnum>(piece.part)))
            piece.runes.push_back({rune.InscriptionId, rune.EquipSocketId});
    }
    return pieces;
}

std::vector<FortressRaise> Raises(const std::vector<SlimeTownBuffDetail>& buffs) {
    std::vector<FortressRaise> raises;
    for (const SlimeTownBuffDetail& buff : buffs) {
        if (!GetData<DataTalents>().GetTalentsInfoById(buff.TalentId)) continue;  // of an older version
        const bool isScale = buff.TalentAddType == "AddScale";
        // Other types are left out, because a share of 0.1 and a value of 0.1 mean quite different
        // things and must not be mixed up.
        if (isScale || buff.TalentAddType == "AddValue") raises.push_back({buff.TalentId, buff.Value, isScale});
    }
    return raises;
}

int ElementOf(int slimeId) {  // its material; 0: an unknown slime
    const auto& rows = GetData<DataTower>().GetAllTowerDatas();
    const auto row = rows.find(slimeId);
    return row == rows.end() ? 0 : row->second.Data.ElementMaterialId;
}

// None: a piece that is gone
std::optional<Loadout::Piece> Planned(const MemberGearPresets& place) {
    const MemberOwnEquip* owned = MemberDataManager::Equips::Get(place.BackId);
    if (!owned) return std::nullopt;
    // The level follows from the part and the quality, not from the owned piece itself.
    const int level = EquipController::GetEquipPartevelByQuality(place.PartId, owned->EquipmentQualityId);
    return Loadout::Piece{place.PartId, owned->EquipmentQualityId, level};
}

}  // namespace

Loadout Loadout::OfPlayer() {
    const TowerDataDto* chosen = MemberDataManager::GetEquipSlime();
    // With no slime chosen the id is 0, and the loadout still gets what belongs to the player as a
    // whole, such as worn pieces, relics and talents.
    return OfPlayer(chosen ? chosen->TowerId : 0);
}

Loadout Loadout::OfPlayer(int slimeId) {
    Loadout loadout{.slimeId = slimeId};
    if (const TowerDataDto* slime = MemberDataManager::GetTowerInfoById(slimeId)) {
        loadout.level = slime->CurrentLevel;
        loadout.stars = slime->Stars();
        loadout.skinId = slime->SkinId;
    }
    // FollowPlan() finds the element through the loadout's own slimeId, which therefore has to be
    // set before. An unknown slime has element 0 and stays without elements.
    if (const int element = ElementOf(slimeId))
        loadout.FollowPlan(ElementalEvolutionController::GetPreSetIdByMaterialId(element));
    loadout.gifts = SlimeStarUpEntryService::GetGifts(slimeId);
    loadout.artifact = ArtifactDataManager::GetBoundArtifactInfoByTowerId(slimeId);
    loadout.worn = Worn();
    for (const auto& [id, relic] : MemberRelics::All()) loadout.relics.push_back({relic.RelicId, relic.Star});
    for (const auto& [id, talent] : MemberDataManager::Talents::All())
        loadout.talents.emplace(talent.TalentId, talent.TalentLevel);
    loadout.grimoireBattles = NatureGrimoire::Battles.Get();
    loadout.slimeBonus = SlimeBonusController::GetAllSlimeBonus();
    loadout.townBuffs = Raises(TestedBlessings::InUse(MemberDataManager::GetSlimeTownPermanentBuffsByMergeAndLimit()));
    loadout.passingTownBuffs = Raises(MemberDataManager::GetRunningSlimeTownBuffs());
    loadout.privileges = PrivilegeControl::GetAdditionalAttributes();
    return loadout;
}

void Loadout::FollowPlan(int plan) {
    elementPlan = plan;
    // Cleared first, so that a second plan replaces the talents of the first instead of joining
    // them.
    elements.clear();
    for (const auto& entry :
         ElementalEvolutionController::GetSlimeTownElementalsPreSetDateList(ElementOf(slimeId), plan))
        elements.push_back(entry.towerElementsTalentsId);
}

void Loadout::Wear(const MemberGearPlanPresets& equipment, const MemberGearPlanPresets& runes) {
    // What was worn is set aside before the list is refilled, since missing pieces fall back on
    // it. Parts that the plan doesn't name end up empty.
    const std::vector<Piece> today = std::exchange(worn, {});
    for (const MemberGearPresets& place : equipment.Presets) {
        const auto instead = std::ranges::find(today, place.PartId, &Piece::part);
        if (auto piece = Planned(place))
            worn.push_back(std::move(*piece));
        else if (instead != today.end())  // it was merged or taken apart
            worn.emplace_back(instead->part, instead->qualityId, instead->level);
    }
    // Has to run once the pieces are in place, as each rune is put into the piece worn at its
    // part. A rune planned for part 11 is dropped if nothing is worn there.
    for (const MemberGearPresets& socket : runes.Presets) {
        const auto& owned = Collection<MemberInscriptionDo>::All();
        const auto rune = owned.find(socket.MemberRuneId);
        const auto piece = std::ranges::find(worn, socket.PartId, &Piece::part);
        if (rune != owned.end() && piece != worn.end())
            piece->runes.push_back({rune->second.InscriptionId, socket.PresetIndex});
    }
}

std::vector<EquipmentQualityEnum> Loadout::QualitiesOf(int setId) const {
    std::vector<EquipmentQualityEnum> qualities;
    for (const Piece& piece : worn) {
        const auto* row = GetData<DataSettingEquipmentQuality>().FindDtoById(piece.qualityId);
        const auto* equip = row ? GetData<DataSettingEquip>().FindEquipById(row->EquipmentId) : nullptr;
        const auto quality = row ? rec::FromName<EquipmentQualityEnum>(row->EquipmentQuality) : std::nullopt;
        // An empty optional compares as less than any value, so a piece without a quality row, or
        // with an unknown quality name, fails here before *quality is read.
        if (equip && equip->EquipmentSetId == setId && quality >= EquipmentQualityEnum::EPIC)
            qualities.push_back(*quality);
    }
    // In descending order, index n - 1 holds the lowest quality among the best n pieces: index 1
    // tells what the best two have in common.
    std::ranges::sort(qualities, std::greater());
    return qualities;
}

}  // namespace kelvrax
