// Asks how many rows are to be dug at once.
#pragma once

#include "town/mine/MiningClickerGameControl.h"

namespace kelvrax {

struct OreQuickMiningData {
    engine::Ref<MiningClickerGameControl> m_MiningClickerGameControl;
    std::function<void(const MiningClickerGameControl::Dug&)> dug;  // paid, stored, and to be shown
};

}  // namespace kelvrax
