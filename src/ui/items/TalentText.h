// What a talent is worth, as players read it: "120", "1.25", "35%".
#pragma once

#include <string>

namespace kelvrax {

struct DRTalents;

std::string TalentText(const DRTalents& talent, double value);

}  // namespace kelvrax
