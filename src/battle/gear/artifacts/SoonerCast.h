// Some artifacts let their hero cast sooner: a little with each event, and only so much between two casts.
#pragma once

#include "battle/perks/Perk.h"

namespace kelvrax {

class SoonerCast {
public:
    explicit SoonerCast(Perk& artifact) : artifact_(artifact) {}
    void By(float seconds, float most);

private:
    Perk& artifact_;
    int release_ = 0;  // to which these belong
    float given_ = 0;
};

}  // namespace kelvrax
