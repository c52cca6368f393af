// What a battle has brought, as players see it, and how much of it may come in a day.
#pragma once

#include <string>
#include <vector>

#include "battle/level/BattleRewardItem.h"
#include "data/player/materials/MaterialDropDailyLimitHelper.h"

namespace kelvrax {

std::vector<RewardsDto> ToRewards(const BattleRewardItem& won);  // gold first, then materials, then each piece

// The keys of today's limits
std::string DropKey(int material);
std::string DropKey(const DRSettingEquipmentQuality& piece);
// How many of so many may come; they are counted. Without a limit all.
int GetUpdateCanGrantCount(const std::string& itemKey, int count, MaterialDailyLimitSource source);
// Leaves what auto-battles and travels may still bring today; that is counted.
void CutToDailyLimits(BattleRewardItem& won);

}  // namespace kelvrax
