#include "data/player/equipment/EquipService.h"

#include "data/player/equipment/Equips.h"
#include "data/tables/equipment/DataSettingEquipLv.h"

namespace kelvrax {

MemberWearEquipAttributeDto EquipService::FindMemberWearEquipAttributeDto() {
    MemberWearEquipAttributeDto sum;
    for (const auto& [id, worn] : MemberEquipDataManager::Worn::All()) {
        const int level = MemberEquipDataManager::GetPartLevel(std::atoi(worn.Key.c_str()), worn.EquipmentQualityId);
        const auto* row = GetData<DataSettingEquipLv>().FindSettingEquipmentLvDto(level, worn.EquipmentQualityId);
        if (!row) continue;
        sum.atk += row->Attack;
        sum.health += row->Health;
    }
    return sum;
}

}  // namespace kelvrax
