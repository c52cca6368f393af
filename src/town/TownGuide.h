// The player's first visit to the slime town: the guide tells what happened to it, and the tower of the wise is built.
#pragma once

#include "engine/motion/Task.h"

namespace kelvrax {

class SlimeTownView;

namespace TownGuide {

engine::Task<> Start(SlimeTownView& town);  // nothing where the player knows the town

}  // namespace TownGuide
}  // namespace kelvrax
