// Buying talents with gold: tier after tier of each category, and then level after level. A purchase is one
// transaction; where the gold doesn't suffice, nothing changes.
#pragma once

#include <string>

#include "data/player/talents/EffectiveTalents.h"
#include "data/player/talents/TalentDtos.h"

namespace kelvrax::TalentService {

const DRSettingTalentUnlock* FindNextUnlockTalent(const std::string& category);  // null: all are bought
bool UnlockTalent(const std::string& category);                                  // its next tier
bool UpgradeTalent(int talentId);

// Tells the statistics that a talent has changed.
void talent_action(const char* action, const MemberTalentDto& talent, std::int64_t value, int levelBefore);

}  // namespace kelvrax::TalentService
