// With some artifacts a hero casts sooner: a little with each event, and only so much between two casts. It belongs to
// whichever perk knows of the event, the artifact or a skill.
#pragma once

#include "battle/perks/Perk.h"

namespace kelvrax {

class SoonerCast {
public:
    explicit SoonerCast(Perk& perk) : perk_(perk) {}
    void By(float seconds, float most);

private:
    Perk& perk_;
    int release_ = 0;  // to which these belong
    float given_ = 0;
};

}  // namespace kelvrax
