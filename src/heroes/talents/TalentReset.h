// Takes the levels of all talents back, for the gold that they have cost. Cards for that are sold in a pack.
#pragma once

#include "data/player/AppMetricaDataDto.h"

namespace kelvrax {

// Every talent begins anew, and the dragons' are gone with the dragon. Gives back and returns what they have cost.
std::int64_t DoResetTalentByCard(const AppMetricaDataDto& metrica);

}  // namespace kelvrax
