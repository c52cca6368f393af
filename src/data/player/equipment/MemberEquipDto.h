// A piece of equipment as screens and rules see it: the player's, or one that is only shown.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "data/tables/equipment/EquipEnums.h"

namespace kelvrax {

struct DRSettingEquipmentQuality;

struct MemberEquipDto {
    std::string BackEquipId;  // empty: nobody owns it
    int EquipId = 0, EquipLv = 1;
    int EquipmentQualityId = 0;
    std::string EquipmentQuality;
    int EquipmentPartId = 0;
    int WearType = 0;               // 1: it is worn
    int EquipmentPartWearType = 0;  // 1: nothing is worn on its part
    int EquipmentWearingAsset = 0, EquipmentPackageAsset = 0;
    int EquipmentQualityBefore = 0;
    int Lockin = 0;  // 1: the player keeps it
    int SuperLevel = 0;

    friend bool operator==(const MemberEquipDto&, const MemberEquipDto&) = default;

    static std::shared_ptr<MemberEquipDto> Sample(int equipmentQualityId);  // to look at; none: there is no such piece
};

struct MemberEquipDetailDto {                                // all about a piece at one of its levels
    std::string EquipName, EquipDesr, EquipmentQualityName;  // terms behind "Equip/", "Equip/" and "Common/"
    std::vector<std::string> Entries;                        // that it has, terms behind "Entry/"
    int EquipLv = 1, MaxEquipLevel = 0;
    bool IsAttack = false;  // what it raises; else health
    double EquipAttribute = 0;
    int MaterialId = 0, MaterialNum = 0, NeedCoin = 0;  // for the next level
};

}  // namespace kelvrax
