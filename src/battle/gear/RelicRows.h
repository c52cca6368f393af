// The relics of somebody's loadout as rows of perks, with the numbers that their stars have unlocked.
#pragma once

#include <vector>

namespace kelvrax {

struct Loadout;
struct PerkRow;

std::vector<PerkRow> RelicRowsOf(const Loadout& loadout);

}  // namespace kelvrax
