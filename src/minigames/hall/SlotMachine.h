// The slot machine of the island and of the dragon nest: a reel of points, and a dial that multiplies them. What it
// stops at was drawn before; it only shows that.
//     OpenUIForm(EnumUIForm::DragonSlotMachine, SlotMachineParam{.points = {100, 400}, .drawn = 1, .multiplier = 3});
#pragma once

#include <cstdint>
#include <vector>

namespace kelvrax {

struct SlotMachineParam {
    std::vector<std::int64_t> points;  // on the reel, from above
    int drawn = 0;                     // which of them it is
    int multiplier = 1;                // one that stands on the layout's dial
    bool startsItself = false;         // without a tap
};

}  // namespace kelvrax
