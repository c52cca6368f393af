// The scene of ./play --arena and --battle.
#pragma once

#include "battle/arena/Arena.h"

namespace kelvrax {

void EnterArena(Trial trial);

}  // namespace kelvrax
