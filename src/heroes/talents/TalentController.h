// What the player's talents are worth together with everything that raises them, and how strong that makes the player.
// The dragons' talents come and go with the dragon that the player has chosen.
#pragma once

#include "data/player/AppMetricaDataDto.h"
#include "data/player/rewards/RewardsDto.h"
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

    static double CalculateFightingCapacity(const MemberFortressDto& fortress);
    // Stores it with the player and tells others when it has changed. Runs by itself after changes of talents, slimes
    // and the town's buffs, and after a TellOfStrength().
    static void InitFightingCapacity();

    static std::int64_t reSetTanentBackAllCoin();  // what all levels have cost
    // Every talent begins anew, and the dragons' are gone with the dragon. Gives back and returns what they have cost.
    static std::int64_t DoResetTalentByCard(const AppMetricaDataDto& metrica);
    // The pack that resets talents is sold and sent by mail; it holds a card and more. Returns what to show.
    static std::vector<RewardsDto> GrantResetTalentShopRewards(const std::string& uniqCode);
    static void RefundTalentGood(const std::string& uniqCode);

    // From now on the player's dragon, with its talents. Those of the last one go, and what they have cost raises the
    // new ones, together with the player's gold where both suffice for all levels. Returns what was left and given
    // back.
    static std::int64_t ChooseDragon(int dragonId);
    static void OnReDragon();  // none any more

    // Tells the statistics that a talent has changed.
    static void talent_action(const char* action, const MemberTalentDto& talent, std::int64_t value, int levelBefore);
    static std::string getTalent_type(const std::string& category, const std::string& talentName);
};

}  // namespace kelvrax
