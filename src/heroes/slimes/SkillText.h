// What a skill does, as players read it: its text with the numbers of a level in it.
#pragma once

#include <string>

#include "data/tables/rows/SlimeRows.h"

namespace kelvrax {

std::string DescribeSkill(const DRSettingSkill& skill, int level);
// "Active Skill [ 30 sec ]"; sooner by a share of what it recharges beyond its own duration.
std::string TypeOfSkill(const DRSettingSkill& skill, int level, double sooner = 0);

}  // namespace kelvrax
