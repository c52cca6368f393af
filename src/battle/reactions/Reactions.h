// From five stars on the shots of fire, water, wind and earth slimes may set off a reaction of their element on whom
// they hit, which reaches those around it. Only battles between players have them.
#pragma once

#include <vector>

#include "battle/perks/Perk.h"

namespace kelvrax {

std::vector<PerkRow> ReactionsOf(const EntityTower& tower);

// Water's on an enemy. Whoever uses them up ends the phase; null: there are none.
Phase* RipplesOn(const EntityEnemy& enemy);

}  // namespace kelvrax
