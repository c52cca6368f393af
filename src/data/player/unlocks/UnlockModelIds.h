// One for each module that the player has unlocked, by the id of its row: "9".
#pragma once

#include "data/player/Records.h"

namespace kelvrax {

struct UnlockModelIds : StoredRecord {
    static constexpr const char* Stored = "Vantor_Data_Member_Dto_UnlockModelIds";
    std::string UnlockModelId;
    FIELDS_AFTER(StoredRecord, UnlockModelId)
};
using MemberUnlockModelRecord = Records<&UnlockModelIds::UnlockModelId>;

}  // namespace kelvrax
