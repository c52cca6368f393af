// What a slime gains by its stars, as players read it.
#pragma once

#include <string>

#include "data/tables/rows/SlimeRows.h"
#include "data/tables/rows/TowerRows.h"

namespace kelvrax {

// A core's socket or a bonus, and below it the new forms of its skills.
std::string WhatStarBrings(const DRTower& slime, int star);
std::string NewFormOf(const DRSettingSkill& skill, int star);  // empty: it stays as it is, or only gets stronger

}  // namespace kelvrax
