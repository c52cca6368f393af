// What a talent is worth, as players read it: "120", "1.25", "35%".
#pragma once

#include <string>

namespace kelvrax {

struct DRTalents;

std::string TalentText(const DRTalents& talent, double value);

// The same for what it is worth after `value`; where both read the same, what is gained: "103.6k", then "+25".
std::string NextTalentText(const DRTalents& talent, double value, double next);

}  // namespace kelvrax
