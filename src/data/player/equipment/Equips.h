// The player's equipment: each piece in the pack, and which of them are worn.
#pragma once

#include <functional>

#include "data/player/AppMetricaDataDto.h"
#include "data/player/Records.h"

namespace kelvrax {

struct MemberOwnEquip : StoredRecord {
    static constexpr const char* Stored = "Vantor_Data_Equip_Model_MemberOwnEquip";
    std::string BackEquipId;  // tells this piece from all others
    std::int32_t EquipId = 0, EquipLv = 1, EquipmentQualityId = 0;
    std::int32_t EquipmentQualityBefore = 0;  // its last merge
    std::int32_t Lockin = 0;                  // 1: the player keeps it
    FIELDS_AFTER(StoredRecord, BackEquipId, EquipId, EquipLv, EquipmentQualityId, EquipmentQualityBefore, Lockin)
};

struct MemberWearEquip : StoredRecord {
    static constexpr const char* Stored = "Vantor_Data_Equip_Model_MemberWearEquip";
    std::string Key;          // the part that it is worn on: "11"
    std::string BackEquipId;  // of the piece in the pack
    std::int32_t EquipId = 0, EquipLv = 0, EquipmentQualityId = 0;
    FIELDS_AFTER(StoredRecord, Key, BackEquipId, EquipId, EquipLv, EquipmentQualityId)

    int GetEquipPartLv() const;  // the level that counts: its part's
};

struct MemberWishEquip : StoredRecord {
    static constexpr const char* Stored = "Vantor_Data_Equip_Model_MemberWishEquip";
    std::int32_t EquipWishSolt = 0, EquipmentQualityId = 0;
    FIELDS_AFTER(StoredRecord, EquipWishSolt, EquipmentQualityId)
};

// Each kind of new equipment, for the analytics.
struct EquipGainedEventArgs {
    int EquipId = 0;
    int Count = 0;
    AppMetricaDataDto Metrica;
};

// After each change the red points of equipment are looked at again.
namespace MemberDataManager {

using Equips = Records<&MemberOwnEquip::BackEquipId>;

MemberOwnEquip NewEquip(int equipId, int equipmentQualityId,
                        bool locked = false);  // not yet the player's
void SetBatchMemberOwnEquips(const std::vector<MemberOwnEquip>& equips, const AppMetricaDataDto& metrica);
inline void SetOneMemberOwnEquips(const MemberOwnEquip& equip, const AppMetricaDataDto& metrica) {
    SetBatchMemberOwnEquips({equip}, metrica);
}
void SetMemberOwnEquips(const std::vector<MemberOwnEquip>& equips);  // in place of all that were there
int DeleteMemberOwnEquip(const std::vector<std::string>& backEquipIds);
bool UpdateEquip(const std::string& backEquipId,
                 const std::function<void(MemberOwnEquip&)>& change);  // false: there is none
// Several become one. False: they aren't all there, and nothing has changed.
bool Update321Equips(const std::string& backEquipId, const std::vector<std::string>& consumeEquipIds, int maxLevel,
                     int equipmentQualityId);

}  // namespace MemberDataManager

class MemberEquipDataManager {
public:
    using Worn = Records<&MemberWearEquip::Key>;

    static const MemberWearEquip* Find(const std::string& backEquipId);
    static bool HasWearEquip(const std::string& backEquipId) { return Find(backEquipId) != nullptr; }
    static void SetMemberWearEquips(const std::vector<MemberWearEquip>& equips);  // all that are worn from now on
    static void UpMemberWearEquip();  // what is worn has the quality of its piece in the pack
    static bool TryUpdateWearEquip(const std::string& backEquipId, int qualityId,
                                   int level = 0);  // 0: as it is
};

}  // namespace kelvrax
