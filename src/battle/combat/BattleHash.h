// One number for the state of the whole battle. The same seed and the same steps give the same numbers, on every
// machine and however the game was built; where two runs part, the first number that differs names the step.
#pragma once

#include <cstdint>

namespace kelvrax {

std::uint32_t BattleHash();

}  // namespace kelvrax
