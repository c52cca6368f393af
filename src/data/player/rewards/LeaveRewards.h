// What the player will get for being away. It is drawn once and then stays until it is claimed, so that looking again,
// or starting the game again, brings nothing better.
#pragma once

#include "data/player/Records.h"
#include "data/player/rewards/RewardsDto.h"

namespace kelvrax {

// One for each reward that a row of the quick earnings has drawn.
struct QuickRewardsDto : StoredRecord {
    static constexpr const char* Stored = "Vantor_Data_Member_Dto_QuickRewardsDto";
    std::string Key;  // the row's id
    std::string PropCode;
    std::int32_t Num = 0, Resources = 0;
    std::string PropCategory;
    std::int32_t SequenceNumber = 0;
    FIELDS_AFTER(StoredRecord, Key, PropCode, Num, Resources, PropCategory, SequenceNumber)
};

// One for each material of the box that fills while the player is away.
struct MemberLeaveBox : StoredRecord {
    static constexpr const char* Stored = "Vantor_Data_Member_Dto_MemberLeaveBox";
    std::int32_t GrantTime = 0, MaterialId = 0;
    std::vector<RewardsDto> DetermineLeaveBoxRewards;
    FIELDS_AFTER(StoredRecord, GrantTime, MaterialId, DetermineLeaveBoxRewards)
};

namespace MemberDataManager {

std::int64_t SecondsAway();  // since idle rewards were last taken; an hour while the player is shown what they are
void RepairTimeAway();       // where that moment can't be read or is still to come, it is now

using QuickRewards = std::map<std::string, std::vector<RewardsDto>>;  // by row
QuickRewards GetMemberLeaveRewardQuickEarning();
void SetMemberLeaveRewardQuickEarning(const QuickRewards& rewards);
inline void ResetMemberLeaveQuickEarningReward() {
    Collection<QuickRewardsDto>::Replace({});
}

}  // namespace MemberDataManager
}  // namespace kelvrax
