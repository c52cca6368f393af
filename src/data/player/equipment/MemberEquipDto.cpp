#include "data/player/equipment/MemberEquipDto.h"

#include "data/tables/equipment/DataSettingEquip.h"
#include "data/tables/equipment/DataSettingEquipmentQuality.h"

namespace kelvrax {

std::shared_ptr<MemberEquipDto> MemberEquipDto::Sample(int equipmentQualityId) {
    const auto* piece = GetData<DataSettingEquipmentQuality>().FindDtoById(equipmentQualityId);
    const auto* kind = piece ? GetData<DataSettingEquip>().FindEquipById(piece->EquipmentId) : nullptr;
    if (!kind) return nullptr;
    return std::make_shared<MemberEquipDto>(MemberEquipDto{.EquipId = piece->EquipmentId,
                                                           .EquipmentQualityId = piece->Id,
                                                           .EquipmentQuality = piece->EquipmentQuality,
                                                           .EquipmentPartId = kind->EquipmentPartId,
                                                           .EquipmentWearingAsset = piece->EquipmentWearingAsset,
                                                           .EquipmentPackageAsset = piece->EquipmentPackageAsset,
                                                           .SuperLevel = piece->SuperLevel});
}

}  // namespace kelvrax
