// The fountain's blessings have helped in an earlier season. True: the player goes on without them.
//   const bool goesOn = co_await Pop4IgnoreBuff();
#pragma once

#include "engine/motion/Task.h"

namespace kelvrax {

engine::Task<bool> Pop4IgnoreBuff();

}  // namespace kelvrax
