// What lies on the island's squares, how many dice the player rolls with, and the roll itself. The server rolls; what
// the roll brings is given and stored before anybody sees the dice fall.
//   const auto roll = co_await IslandTreasuretController::Roll(square);
//   if (!roll) …                                                         roll.Code() says why
//   const Unseen won(IslandTreasuretController::PrizeOf(roll));
#pragma once

#include "data/player/rewards/Trade.h"
#include "data/tables/DataComponent.h"
#include "data/tables/rows/GalaRows.h"
#include "net/minigames/IslandApi.h"

namespace kelvrax {

class DataIslandTreasureReward : public DataBase {
public:
    const DRIslandTreasureReward* getDRIslandTreasureReward(int id) const { return rows_.GetDataRow(id); }

private:
    Table<DRIslandTreasureReward> rows_{*this};
};
REGISTER_DATA(DataIslandTreasureReward);

using RolledIsland = Traded<IslandGameDicesInfoDto>;

class IslandTreasuretController {
public:
    static constexpr int Squares = 25;  // 0 is the start, and no part of the ring

    static const DRIslandTreasureReward* GetRewardData(int rewardId);  // square n carries row n + 1
    static int GetRewardNum(const DRIslandTreasureReward* row);        // 0 for gifts, wheels and the slot machine
    static bool GetNeedSpecialAniBySlimeJump(const DRIslandTreasureReward* row);  // the slime leaps on to it

    static int GetRewardMultiple();  // dice that a roll takes; its prize is multiplied by as many
    static void SetRewardMultiple(int multiple);
    static int NextMultiple(int dice);  // for whoever has so many

    // The fields of a wheel as the server has them for this run, clockwise from the top.
    static std::vector<std::pair<int, int>> WheelFields(IslandWheel wheel);
    static int getWheelIndex(const std::vector<std::pair<int, int>>& fields, int material, int count);  // -1: none
    static std::vector<int> getSlotMachinePointList(const std::string& rewards);
    static int getSlotMachinePointIndex(const std::string& rewards, int points);  // -1: none

    static Trade<IslandRoll, IslandGameDicesInfoDto>::Result Roll(int fromSquare);
    static engine::Task<bool> Settle();  // asks again for a roll without an answer; false: it still has none
    static std::vector<RewardsDto> PrizeOf(const RolledIsland& roll);  // to show, without the dice for a double six
};

}  // namespace kelvrax
