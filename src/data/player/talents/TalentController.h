// What the player's talents are worth together with everything that raises them, and how strong that makes the player.
#pragma once

#include "data/player/talents/Loadout.h"
#include "data/player/talents/TalentDtos.h"

namespace kelvrax {

class TalentController {
public:
    // The talents, raised by all else. Outside of battles; there the fighters' numbers are GameTalentControl's.
    static MemberFortressDto GetMemberFortressDto(const Loadout& loadout = Loadout::OfPlayer());
    static MemberFortressDto getMemberFortressDtoEquip(const Loadout& loadout = Loadout::OfPlayer());  // all but those
    // Each of them now and a level higher, in the order in which screens list those of a category.
    static std::vector<MemberTalentDto> GetMemberTalentDtos(const Loadout& loadout = Loadout::OfPlayer());

    // Stores the player's fighting capacity and tells others when it has changed. Runs by itself after changes of
    // talents, slimes and the town's buffs, and after a TellOfStrength().
    static void InitFightingCapacity();
};

}  // namespace kelvrax
