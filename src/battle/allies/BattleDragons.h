// The battle dragons. The chosen one flies in, breathes once over the whole field, and flies away; what its breath
// leaves there lasts longer.
//   CallDragon(level, 1);    1 burns, 2 poisons and curses, 3 freezes
#pragma once

namespace kelvrax {

class LevelControl;

void CallDragon(LevelControl& level, int dragon);

}  // namespace kelvrax
