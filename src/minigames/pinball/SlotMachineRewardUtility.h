// The slot machine of the dragon nest: a base of dragon scales and what multiplies it, drawn as the server weighs them.
#pragma once

#include <optional>
#include <vector>

#include "net/minigames/MiniGameApi.h"

namespace kelvrax::SlotMachineRewardUtility {

struct Cell {
    int value = 0, weight = 0;
};
struct Machine {
    std::vector<Cell> scales, multipliers;  // in the order in which they are shown
};

// None: the server's fields make no machine.
std::optional<Machine> Read(const std::vector<MiniGameWheelDto>& wheelList);
std::optional<Machine> GetRemote();        // of the run that is
int Roll(const std::vector<Cell>& cells);  // the place of the drawn one

// What so many balls in the tiger's mouth bring at least.
std::int64_t GetMinSlotGrant(int tigerHoleCount, int launchMultiplier);

}  // namespace kelvrax::SlotMachineRewardUtility
