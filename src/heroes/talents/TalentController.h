// What the player's talents are worth, and what the next levels cost.
#pragma once

#include "data/player/talents/MemberFortressDto.h"

namespace kelvrax {

class TalentController {
public:
    static MemberFortressDto GetMemberFortressDto();
};

}  // namespace kelvrax
