// What a battle has brought the player for good.
#pragma once

#include <cstdint>
#include <map>
#include <vector>

namespace kelvrax {

struct DRSettingEquipmentQuality;

struct BattleRewardItem {
    std::int64_t CoinNum = 0;
    std::map<int, int> Materials;  // how many of each
    std::vector<const DRSettingEquipmentQuality*> Equips;
};

}  // namespace kelvrax
