// The blacksmith's forge. The player has pieces of one part made there, as good as the forge's level and luck allow;
// each of them teaches the forge a little, until it can be raised.
#pragma once

#include "data/player/Records.h"
#include "data/player/equipment/EquipController.h"
#include "data/tables/equipment/DataSettingEquipForgeLoader.h"

namespace kelvrax {

struct MemberEquipForgeLvDo : StoredRecord {
    static constexpr const char* Stored = "Vantor_Data_Equip_Do_MemberEquipForgeLvDo";
    std::int32_t Lv = 1;
    std::int64_t Exp = 0;       // in this level
    std::int64_t TotalExp = 0;  // in all
    FIELDS_AFTER(StoredRecord, Lv, Exp, TotalExp)
};

struct EquipForgeExpChangeEventArgs {};  // the forge has learned, or was raised

class EquipForgeController {
public:
    static void EnableForge();                          // the blacksmith has opened; runes can be used from then on
    static const MemberEquipForgeLvDo* GetCurrentLv();  // null: there is no forge yet

    // Null without a forge, the next one also at the last level.
    static const SettingEquipForgeLvDto* GetCurrentLvSetting();
    static const SettingEquipForgeLvDto* GetNextLvSetting();
    static int GetForgeMaxLv() { return GetData<DataSettingEquipForgeLoader>().MaxLv(); }

    static bool CanUpgrade(bool checkCoin);
    static bool Upgrade();  // what it has learned beyond the level is lost. False: nothing has changed

    static EquipForgeConsumedDto PrivilegeExemption(const EquipForgeConsumedDto& cost);  // what privileges make of it
    static std::int64_t GetMemberMaterialCount(EquipPartEnum part);
    static std::int64_t GetOwnFragCount();
    static int GetMaxForgeCount(EquipPartEnum part);  // that the player can pay now, 100 at once at the most

    // The new pieces; none: they are more than the player can pay.
    static EquipList ForgeEquips(EquipPartEnum part, int count);
};

}  // namespace kelvrax
