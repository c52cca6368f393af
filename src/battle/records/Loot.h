// The coins that an enemy leaves, or that a wave has brought. Perks raise them: Perk::OnLoot.
#pragma once

namespace kelvrax {

struct Loot {
    int gold = 0, silver = 0;
};

}  // namespace kelvrax
