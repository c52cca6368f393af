// The scenes of ./play --arena, --battle and --duel: no sign-in, no server, and a player's file of their own.
#pragma once

#include "battle/training/Arena.h"

namespace kelvrax {

void EnterArena(Trial trial);
void EnterDuel(Trial attacker, Trial defender);

}  // namespace kelvrax
