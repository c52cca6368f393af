// The language that the player has chosen.
#pragma once

#include "framework/StoredRecord.h"

namespace kelvrax {

struct GameSettingDto : StoredRecord {
    static constexpr const char* Stored = "Vantor_Data_Member_Dto_GameSettingDto";
    std::string Language;
    FIELDS_AFTER(StoredRecord, Language)
};

}  // namespace kelvrax
