// What the game and its server call each mini-game, and the materials that both count for it.
#pragma once

#include "data/EnumMaterial.h"

namespace kelvrax {

struct MiniGameKeys {
    const char* name;          // in records, requests and tables, and of its module
    const char* run;           // in the calendar, and the first word of its dots
    int ticket, coin, points;  // what a turn costs, what the exchange shop takes, what the bar counts
};

inline constexpr MiniGameKeys IslandKeys{"Island", "island", EnumMaterial::IslandTreasureDice,
                                         EnumMaterial::MiniGameTicket, EnumMaterial::IslandTreasurePoint},
    GolfKeys{"Golf", "golf", EnumMaterial::GolfClubs, EnumMaterial::GolfCoins, EnumMaterial::GolfPoints},
    BingoKeys{"Bingo", "bingo", EnumMaterial::BingoHammer, EnumMaterial::BingoKey, EnumMaterial::BingoPoints},
    DragonNestKeys{"DragonNestMagicOrb", "dragon", EnumMaterial::MagicOrbs, EnumMaterial::DragonCoins,
                   EnumMaterial::DragonNestPoints};
inline constexpr MiniGameKeys AllMiniGameKeys[] = {IslandKeys, GolfKeys, BingoKeys, DragonNestKeys};

}  // namespace kelvrax
