// Where artifacts put down what grows or lies on the road: so many places, apart from each other where there is room.
#pragma once

#include <vector>

#include "engine/base/Geometry.h"

namespace kelvrax {

class LevelControl;

std::vector<engine::Vec3> RoadPlaces(const LevelControl& level, int count);

}  // namespace kelvrax
