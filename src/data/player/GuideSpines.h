// One for each guide that is waiting or under way, by its name: "Idle Reward", "Blacksmith". Whoever has led the player
// through it removes it.
#pragma once

#include <vector>

#include "data/player/Records.h"

namespace kelvrax {

struct GuideSpines : StoredRecord {
    static constexpr const char* Stored = "Vantor_Data_Member_Dto_GuideSpines";
    std::string GuideSpine;
    FIELDS_AFTER(StoredRecord, GuideSpine)
};

namespace MemberDataManager {

std::vector<std::string> GetMemberGuideAnimRecord();  // the first one is the next
void SetMemberGuideAnimRecord(const std::vector<std::string>& guides);
void RemoveMemberGuideAnimRecord(const std::string& guide);

}  // namespace MemberDataManager
}  // namespace kelvrax
