#include "data/player/equipment/EquipService.h"

#include "data/player/equipment/Equips.h"
#include "data/player/talents/FortressSource.h"
#include "data/tables/Cells.h"
#include "data/tables/equipment/DataSettingEquipLv.h"
#include "data/tables/equipment/DataSettingEquipmentQuality.h"

namespace kelvrax {
namespace {

const bool known = engine::Registry<FortressSource>::Add("equipment", [](MemberFortressDto& fortress) {
    const MemberWearEquipAttributeDto worn = EquipService::FindMemberWearEquipAttributeDto();
    fortress.attack += worn.atk;
    fortress.health += worn.health;
    AddEquipAttributes(fortress, EquipService::FindMemberWearEquipEntry());
});

}  // namespace

MemberWearEquipAttributeDto EquipService::FindMemberWearEquipAttributeDto() {
    MemberWearEquipAttributeDto sum;
    for (const auto& [id, worn] : MemberEquipDataManager::Worn::All()) {
        const auto* row =
            GetData<DataSettingEquipLv>().FindSettingEquipmentLvDto(worn.GetEquipPartLv(), worn.EquipmentQualityId);
        if (!row) continue;
        sum.atk += row->Attack;
        sum.health += row->Health;
    }
    return sum;
}

std::vector<int> EquipService::FindMemberWearEquipEntry() {
    std::vector<int> ids;
    for (const auto& [id, worn] : MemberEquipDataManager::Worn::All()) {
        const auto* quality = GetData<DataSettingEquipmentQuality>().FindDtoById(worn.EquipmentQualityId);
        if (quality) std::ranges::copy(Numbers(quality->AdditionalAttributeIds), std::back_inserter(ids));
    }
    return ids;
}

}  // namespace kelvrax
