// What guild, cards and blessings let the player do better, summed over all of them.
#pragma once

#include "engine/record/Record.h"

namespace kelvrax {

NAMED_ENUM(PrivilegeType, AdditionalAttribute, OfflineChestTime, GuildShopDiscount, DailyFreeDraw, GameExpPerWave,
           ForgingEXPGain, FaithValueGain, LuckIncrease, GameMaterialDropRate, GameGoldDropRate, GameEquipmentDropRate,
           RuneRerollCost, BlacksmithForgingCost, PermanentBuffDrawAddition, CrystalVeinYield, SlimeCoreRerollCost,
           ExpeditionTaskTime, ExpeditionTaskNum, DailyShopDiscount)

class PrivilegeControl {
public:
    static int GetEffectivePrivilegeValueByType(PrivilegeType type);
    // What privileges that change a price, by whole percents, make of it; rounded up.
    static std::int64_t Reprice(PrivilegeType type, std::int64_t price) {
        return (price * std::max(0, 100 + GetEffectivePrivilegeValueByType(type)) + 99) / 100;
    }
};

}  // namespace kelvrax
