// What the player's talents are worth together with everything that raises them, and how strong that makes the player.
#pragma once

#include "data/player/AppMetricaDataDto.h"
#include "data/player/talents/MemberFortressDto.h"

namespace kelvrax {

class TalentController {
public:
    static MemberFortressDto GetMemberFortressDto();       // the talents, raised by all else
    static MemberFortressDto getMemberFortressDtoEquip();  // all but the talents

    static double CalculateFightingCapacity(const MemberFortressDto& fortress);
    // Stores it with the player and tells others when it has changed. Runs by itself after changes of talents, slimes
    // and the town's buffs, and after a TellOfStrength().
    static void InitFightingCapacity();

    static std::int64_t reSetTanentBackAllCoin();  // what all levels have cost
    // Every talent begins anew, and the dragons' are gone with the dragon. Gives back and returns what they have cost.
    static std::int64_t DoResetTalentByCard(const AppMetricaDataDto& metrica);
};

}  // namespace kelvrax
