// Where the player stands in the guide to the dragons.
#pragma once

#include "data/player/Records.h"

namespace kelvrax {

struct DragonGuideRecord : StoredRecord {
    static constexpr const char* Stored = "Vantor_Data_Member_Dto_DragonGuideRecord";
    std::int32_t SelectDragon = 0;  // 0: none yet
    bool UnlockDragon = false;
    std::int32_t GuideId = 0;
    std::string GuideCategory;
    bool TaskContinue = false;
    std::int32_t KillDesertPriest = -1, KillGolemofGlacialFrost = -1;  // -1: they don't count yet
    FIELDS_AFTER(StoredRecord, SelectDragon, UnlockDragon, GuideId, GuideCategory, TaskContinue, KillDesertPriest,
                 KillGolemofGlacialFrost)
};
using DragonGuide = Single<DragonGuideRecord>;

}  // namespace kelvrax
