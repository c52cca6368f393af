// A roll of the dice on the island.
#pragma once

#include "net/minigames/MiniGameApi.h"

namespace kelvrax {

struct IslandGameDicesInfoDto {
    std::int32_t dice1 = 0, dice2 = 0;
    std::int32_t rewardType = 0;                   // of the square: EnumIslandRewardType
    std::int32_t materialId = 0, materialNum = 0;  // the roll's multiple is in it
    std::int32_t multiple = 0;
    std::int32_t multipliers = 0;  // above 0: so many times that
    std::int32_t diceNum = 0, currentPoints = 0, currentPosition = 0, beforeDiceNum = 0;
    std::int32_t luckyDiceNum = 0;  // for a double six
    FIELDS(dice1, dice2, rewardType, materialId, materialNum, multiple, multipliers, diceNum, currentPoints,
           currentPosition, beforeDiceNum, luckyDiceNum)
};

struct IslandRoll {
    std::int32_t position = 0;  // where the game sees the slime; the server goes on from its own square
    std::int32_t playCount = 1;
    FIELDS(position, playCount)
};

namespace MiniGameApi {

inline constexpr Endpoint<IslandRoll, IslandGameDicesInfoDto> GetPlayIslandGameDice{"/miniGame/playIslandGameDiceV2"};

}  // namespace MiniGameApi
}  // namespace kelvrax
