// The quality in whose frame a reward is shown, as "EPIC".
#pragma once

#include <string>

#include "data/player/rewards/RewardsDto.h"

namespace kelvrax {

struct SettingInscriptionDto;

std::string QualityOf(const RewardsDto& reward);  // of materials: "", their pictures say it
std::string ColorOf(const std::string& quality);  // of its name and light, "#f0e19f"; MYTH1 looks like MYTH
const char* LightOf(std::string_view quality);    // of the rays behind a find, "#b983ff"; gold for most
const SettingInscriptionDto* RuneIn(const RewardsDto& reward);  // null: it is something else

}  // namespace kelvrax
