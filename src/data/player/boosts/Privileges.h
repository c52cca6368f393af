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
};

}  // namespace kelvrax
