// The relics that the player has unlocked.
#pragma once

#include "data/player/Records.h"

namespace kelvrax {

struct MemberRelicInfo : StoredRecord {
    static constexpr const char* Stored = "GameMain_Scripts_Data_Relic_Do_MemberRelicInfo";
    std::int32_t RelicId = 0, Star = 0;
    std::int64_t UnlockTs = 0, LastUpgradeTs = 0;  // ms
    FIELDS_AFTER(StoredRecord, RelicId, Star, UnlockTs, LastUpgradeTs)
};
using MemberRelics = Records<&MemberRelicInfo::RelicId>;

class RelicDataManager {
public:
    static bool UnlockRelic(int relicId);  // false: the player has it already
    static void RaiseStar(int relicId);    // both: paid by RelicController
    static void ResetRelic(int relicId);   // for developers: the player has it no more, and gets nothing back
};

}  // namespace kelvrax
