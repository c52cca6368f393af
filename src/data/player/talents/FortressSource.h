// What strengthens a slime besides its talents. Each feature adds its share beside its own code:
//   const bool known = engine::Registry<FortressSource>::Add(
//       "relics", {FortressLayer::Team, [](MemberFortressDto& fortress, const Loadout& loadout) { ... }});
// Home, team screens and battles add up the layers that count there.
#pragma once

#include <functional>
#include <vector>

#include "data/player/talents/Loadout.h"
#include "engine/app/Registry.h"

namespace kelvrax {

enum class FortressLayer {
    Slime,          // this slime's own
    Team,           // the same for all slimes of a player
    Town,           // the town's buffs for good
    TownForAWhile,  // those that run out; only battles count them
    Battle,         // what there is only in battles
    Chapters        // and only in those of chapters
};

struct FortressSource {
    FortressLayer layer = FortressLayer::Slime;
    std::function<void(MemberFortressDto&, const Loadout&)> add;
};

void AddFortressSources(MemberFortressDto& fortress, const Loadout& loadout, const std::vector<FortressLayer>& layers);

// For changes that have no event of their own.
void TellOfStrength();

void AddEquipAttributes(MemberFortressDto& fortress, const std::vector<int>& additionalAttributeIds);

}  // namespace kelvrax
