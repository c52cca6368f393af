// What the player's talents are worth together with everything that raises them, and how strong that makes the player.
#pragma once

#include "data/player/AppMetricaDataDto.h"
#include "data/player/talents/Loadout.h"

namespace kelvrax {

class TalentController {
public:
    // The talents, raised by all else. Outside of battles; there the fighters' numbers are GameTalentControl's.
    static MemberFortressDto GetMemberFortressDto(const Loadout& loadout = Loadout::OfPlayer());
    static MemberFortressDto getMemberFortressDtoEquip(const Loadout& loadout = Loadout::OfPlayer());  // all but those

    static double CalculateFightingCapacity(const MemberFortressDto& fortress);
    // Stores it with the player and tells others when it has changed. Runs by itself after changes of talents, slimes
    // and the town's buffs, and after a TellOfStrength().
    static void InitFightingCapacity();

    static std::int64_t reSetTanentBackAllCoin();  // what all levels have cost
    // Every talent begins anew, and the dragons' are gone with the dragon. Gives back and returns what they have cost.
    static std::int64_t DoResetTalentByCard(const AppMetricaDataDto& metrica);
};

}  // namespace kelvrax
