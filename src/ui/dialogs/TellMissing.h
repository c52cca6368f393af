// The player can't pay for something: a tip says what is missing, and where to get it.
//   if (const Price* missing = FindMissing(costs)) return TellMissing(missing->material);
#pragma once

namespace kelvrax {

void TellMissing(int material);

}  // namespace kelvrax
