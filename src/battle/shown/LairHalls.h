// The halls of the dragon's lair, one behind the other along the road that the slime walks: the gate, the bones of
// others, the hoard.
#pragma once

#include <vector>

#include "engine/base/Geometry.h"

namespace kelvrax {

void ShowLairHalls(const std::vector<engine::Rect>& halls);  // they go with the scene

}  // namespace kelvrax
