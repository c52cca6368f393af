// How shots fly: straight at a place, their point ahead.
#pragma once

#include "engine/scene/Node.h"

namespace kelvrax {

bool FlyTo(engine::Node& shot, engine::Vec3 target, float distance);  // whether it has arrived

}  // namespace kelvrax
