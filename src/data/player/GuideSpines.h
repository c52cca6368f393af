// One for each guide that is waiting or under way, by its name: "Idle Reward", "Blacksmith".
#pragma once

#include "data/player/Records.h"

namespace kelvrax {

struct GuideSpines : StoredRecord {
    static constexpr const char* Stored = "Vantor_Data_Member_Dto_GuideSpines";
    std::string GuideSpine;
    FIELDS_AFTER(StoredRecord, GuideSpine)
};

}  // namespace kelvrax
