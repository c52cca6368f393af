// A roll of the dice on the island.
#pragma once

#include "data/player/materials/MaterialDto.h"
#include "net/minigames/MiniGameApi.h"

namespace kelvrax {

enum class EnumIslandRewardType { Points, Diamonds, Dice, GiftPack, Turntable1, Turntable2, SlotMachine };

// By MiniGameWheelDto::wheelType: how the machines of a run stop.
enum class IslandWheel { Lucky = 4, Fate, SlotPoints, SlotMultiplier };

struct IslandGameDicesInfoDto {
    std::int32_t dice1 = 0, dice2 = 0;
    std::int32_t rewardType = 0;                   // of the square: EnumIslandRewardType
    std::int32_t materialId = 0, materialNum = 0;  // the roll's multiple is in it
    std::int32_t multiple = 0;
    std::int32_t multipliers = 0;  // above 0: so many times that
    std::int32_t diceNum = 0, currentPoints = 0, currentPosition = 0, beforeDiceNum = 0;
    std::int32_t luckyDiceNum = 0;     // for a double six
    std::vector<AssetInfoDto> assets;  // dice, after they were taken for the roll and before it has brought any
    FIELDS(dice1, dice2, rewardType, materialId, materialNum, multiple, multipliers, diceNum, currentPoints,
           currentPosition, beforeDiceNum, luckyDiceNum, assets)
};

struct IslandRoll {
    std::int32_t position = 0;  // where the game sees the slime; the server goes on from its own square
    std::int32_t playCount = 1;
    FIELDS(position, playCount)
};

inline constexpr int IslandTooFewDice = 101;  // beside the refusals of all games

namespace MiniGameApi {

inline constexpr Endpoint<IslandRoll, IslandGameDicesInfoDto> GetPlayIslandGameDice{"/miniGame/playIslandGameDiceV2"};

}  // namespace MiniGameApi
}  // namespace kelvrax
