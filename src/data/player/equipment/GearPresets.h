// What the player wants to wear together: plans of equipment, and plans of runes.
#pragma once

#include "data/player/Records.h"

namespace kelvrax {

struct MemberGearPresets {  // a place in a plan; what it names may be gone
    std::int32_t PartId = 0;
    std::int32_t PresetIndex = 0;   // of runes their socket
    std::string BackId;             // of equipment its piece in the pack
    std::int32_t MemberRuneId = 0;  // of runes their record
    FIELDS(PartId, PresetIndex, BackId, MemberRuneId)
};

struct MemberGearPlanPresets : StoredRecord {
    static constexpr const char* Stored = "GameMain_Scripts_Data_Equip_Model_MemberGearPlanPresets";
    std::int32_t Plan = 0, PlanType = 0;  // 0 equipment, 1 runes
    bool IsEquip = false;                 // worn now
    std::string PlanName;
    std::vector<MemberGearPresets> Presets;
    FIELDS_AFTER(StoredRecord, Plan, PlanType, IsEquip, PlanName, Presets)
};

}  // namespace kelvrax
