// How strong a slime is, as one number: what each talent is worth, the player's or a rival's.
#pragma once

#include "data/player/talents/MemberFortressDto.h"

namespace kelvrax {

double CalculateFightingCapacity(const MemberFortressDto& fortress);

}  // namespace kelvrax
