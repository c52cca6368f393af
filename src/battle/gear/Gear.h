// What the heroes of a battle wear, as perks. An artifact belongs to its hero; sets and relics serve the whole team, so
// they hang on its first hero and hear of all. Who wears what says the hero's Loadout, how strong it is a row:
//   Params<Numbers> numbers_{*this};                               of an artifact at its level
//   Params<Two> two_{*this, 2};  Params<Four> four_{*this, 4};     of a set; !four_: fewer pieces, or not in this mode
//   Params<Tenth> tenth_{*this, 10};                               of a relic: what it has from ten stars on
#pragma once

#include "battle/perks/Perk.h"
#include "data/tables/heroes/DataTowerSkills.h"

namespace kelvrax {

struct Loadout;

// A set or a relic. It goes on while its bearer lies, and starts again only when the whole team is raised; of a hero
// that is called back alone it hears by OnRise.
class TeamPerk : public Perk {
public:
    Hears Whom() const final { return Hears::Always; }
    bool EvenSealed() const final { return true; }

protected:
    const Loadout& Worn() const;
    GameMode Mode() const;
    int TeamSize() const;
};

const Loadout& LoadoutOf(const EntityTower& tower);  // nothing is worn: an empty one

// Whether an artifact has reached one of its skills, which may be forbidden in this mode.
bool GetArtifactSkillIsEffective(const Perk& artifact, int skillId);

}  // namespace kelvrax
