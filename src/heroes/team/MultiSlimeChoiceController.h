// How strong each slime is that may go into a team: what the player's screen says of the chosen one, for any of them.
#pragma once

#include "data/player/talents/MemberFortressDto.h"

namespace kelvrax {

class MultiSlimeChoiceController {
public:
    static MemberFortressDto GetMemberFortressDtoByTowerId(int slimeId, int level);  // attack, its speed, and health
};

}  // namespace kelvrax
