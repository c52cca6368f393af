// A hand points at the one button to tap next; all else is dark and can't be touched. Goes on when the player has
// tapped it, or when it is gone:
//   co_await PointAt(btnDispatch);
#pragma once

#include "engine/motion/Task.h"
#include "engine/ui/Button.h"

namespace kelvrax {

engine::Task<> PointAt(engine::Button& button);

}  // namespace kelvrax
