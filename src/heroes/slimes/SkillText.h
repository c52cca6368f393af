// What a skill does, as players read it: its text with the numbers of a level in it.
#pragma once

#include <string>

#include "data/tables/rows/SlimeRows.h"

namespace kelvrax {

std::string DescribeSkill(const DRSettingSkill& skill, int level);
std::string TypeOfSkill(const DRSettingSkill& skill, int level);  // "Active Skill [ 30 sec ]"

}  // namespace kelvrax
