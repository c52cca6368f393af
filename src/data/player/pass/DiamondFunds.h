// The diamond funds: each kind measures something that the player reaches, in stages that are bought one by one. What
// was bought and taken of them, and how far the player has come.
#pragma once

#include "data/player/Value.h"

namespace kelvrax {

enum class DiamondFundType { Talent = 1, Chapter, DragonLair };

struct DiamondFundSaveData {
    std::int32_t MaxTotalTalentLevel = 0;      // ever: talents can be reset
    std::vector<std::string> PurchasedStages;  // "1_2": the second stage of the talent fund
    std::vector<std::int32_t> ClaimedFreeIds, ClaimedPaidIds;
    std::vector<std::string> PlayedStageUnlockAnimations;  // the player has seen that these stages have opened
    FIELDS(MaxTotalTalentLevel, PurchasedStages, ClaimedFreeIds, ClaimedPaidIds, PlayedStageUnlockAnimations)
};
inline const Value<DiamondFundSaveData> FundSave{"diamond.fund.save"};

namespace DiamondFunds {

void RefreshMaxTalentLevel();  // after talents have risen
int GetPassedChapterCount(const std::string& difficulty);
int GetProgress(DiamondFundType fund);

}  // namespace DiamondFunds
}  // namespace kelvrax
