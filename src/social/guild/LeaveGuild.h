// The player leaves the guild, once the consequences are understood.
#pragma once

#include "engine/motion/Task.h"

namespace kelvrax {

engine::Task<> LeaveGuild();

}  // namespace kelvrax
