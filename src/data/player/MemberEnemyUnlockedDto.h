// One for each entry of the enemy library that the player has unlocked.
#pragma once

#include "data/player/Records.h"

namespace kelvrax {

struct MemberEnemyUnlockedDto : StoredRecord {
    static constexpr const char* Stored = "Vantor_Data_Member_Dto_MemberEnemyUnlockedDto";
    std::int32_t EnemyId = 0;     // of the library's entry
    std::int32_t Status = 1;      // 2: the player has looked at it or taken its reward
    std::int32_t ReviceType = 0;  // 1: the reward is taken
    FIELDS_AFTER(StoredRecord, EnemyId, Status, ReviceType)
};

}  // namespace kelvrax
