/*
 * Reckons a slime from the player's own loadout at the level the caller gives, and passes on only
 * attack, attack speed and health.
 */
#include "heroes/team/MultiSlimeChoiceController.h"

#include "data/player/talents/TalentController.h"

namespace kelvrax {

MemberFortressDto MultiSlimeChoiceController::GetMemberFortressDtoByTowerId(int slimeId, int level) {
    Loadout loadout = Loadout::OfPlayer(slimeId);
    loadout.level = level;
    const MemberFortressDto all = TalentController::GetMemberFortressDto(loadout);
    return {.attack = all.attack, .attackSpeed = all.attackSpeed, .health = all.health};
}

}  // namespace kelvrax
