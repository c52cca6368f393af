#include "data/player/equipment/EquipService.h"

#include <cmath>

#include "data/player/equipment/EquipSets.h"
#include "data/player/talents/FortressSource.h"
#include "data/tables/Cells.h"
#include "data/tables/equipment/DataSettingEquipLv.h"
#include "data/tables/equipment/DataSettingEquipmentQuality.h"

namespace kelvrax {
namespace {

const bool known = engine::Registry<FortressSource>::Add(
    "equipment", {FortressLayer::Team, [](MemberFortressDto& fortress, const Loadout& loadout) {
                      const MemberWearEquipAttributeDto worn = EquipService::FindMemberWearEquipAttributeDto(loadout);
                      fortress.attack += worn.atk;
                      fortress.health += worn.health;
                      AddEquipAttributes(fortress, EquipService::FindMemberWearEquipEntry(loadout));
                  }});

}  // namespace

MemberWearEquipAttributeDto EquipService::FindMemberWearEquipAttributeDto(const Loadout& loadout) {
    const double more = EquipSets::GetHunterSetSelfPercent(loadout);
    const auto raised = [more](double value) { return more == 0 ? value : std::nearbyint(value * (1 + more)); };
    MemberWearEquipAttributeDto sum;
    for (const Loadout::Piece& piece : loadout.worn) {
        const auto* row = GetData<DataSettingEquipLv>().FindSettingEquipmentLvDto(piece.level, piece.qualityId);
        if (!row) continue;
        sum.atk += raised(row->Attack);
        sum.health += raised(row->Health);
    }
    return sum;
}

std::vector<int> EquipService::FindMemberWearEquipEntry(const Loadout& loadout) {
    std::vector<int> ids;
    for (const Loadout::Piece& piece : loadout.worn) {
        const auto* quality = GetData<DataSettingEquipmentQuality>().FindDtoById(piece.qualityId);
        if (quality) std::ranges::copy(Numbers(quality->AdditionalAttributeIds), std::back_inserter(ids));
    }
    return ids;
}

}  // namespace kelvrax
