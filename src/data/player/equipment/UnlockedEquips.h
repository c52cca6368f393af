// Which kinds of equipment the player has ever had. Some can only be drawn
// after that.
#pragma once

#include "data/player/Records.h"
#include "data/tables/equipment/DataSettingEquipmentQuality.h"

namespace kelvrax {

struct UnlockedEquipDO : StoredRecord {  // its _id is the kind's
    static constexpr const char* Stored = "Vantor_Data_Equip_Do_UnlockedEquipDO";
    std::int32_t Day = 0;  // 20240301
    FIELDS_AFTER(StoredRecord, Day)
};

class UnlockedEquips {
public:
    static void RecordUnlockEquip(const std::vector<int>& equipIds);
    static bool isUnlocked(const DRSettingEquipmentQuality& equip);
    // That can be drawn now
    static std::vector<const DRSettingEquipmentQuality*> FindEquips(const DataSettingEquipmentQuality::Filter& filter);
};

}  // namespace kelvrax
