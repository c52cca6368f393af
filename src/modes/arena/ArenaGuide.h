// Shows the arena to who is there for the first time, and where to place one more slime once an arena allows it.
#pragma once

#include "ui/Widgets.h"

namespace kelvrax {

Task<> GuideThroughArena(Button& challenge, Button& preset);

}  // namespace kelvrax
