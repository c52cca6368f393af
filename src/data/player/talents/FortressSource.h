// What strengthens the player's slime besides its talents. Each feature adds its share beside its own code:
//   const bool known = engine::Registry<FortressSource>::Add("relics", [](MemberFortressDto& fortress) { ... });
#pragma once

#include <vector>

#include "data/player/talents/MemberFortressDto.h"
#include "engine/app/Registry.h"

namespace kelvrax {

using FortressSource = std::function<void(MemberFortressDto&)>;

// For changes that have no event of their own.
void TellOfStrength();

void AddEquipAttributes(MemberFortressDto& fortress, const std::vector<int>& additionalAttributeIds);

}  // namespace kelvrax
