// Whom shots are aimed at, those of heroes and of who fights beside them: who taunts comes first, then who has
// priority, then the rest; each time the nearest to the wall.
//   for (EntityEnemy* enemy : AimAt(Level(), 3, InRange())) …
#pragma once

#include <vector>

#include "battle/perks/Where.h"

namespace kelvrax {

class LevelControl;

bool CanBeAimedAt(const EntityEnemy& enemy);  // neither as good as dead nor out of every shot's reach
std::vector<EntityEnemy*> AimAt(LevelControl& level, std::size_t most, const Where& where);

}  // namespace kelvrax
