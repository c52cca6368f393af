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
using UnlockedEnemies = Records<&MemberEnemyUnlockedDto::EnemyId>;

namespace MemberDataManager {

// An entry is new, or its reward is still to be taken.
inline bool HasLibrary() {
    return std::ranges::any_of(UnlockedEnemies::All(), [](const auto& entry) {
        return entry.second.Status == 1 || entry.second.ReviceType == 0;
    });
}

}  // namespace MemberDataManager
}  // namespace kelvrax
