// One attack of a hero before it flies: how many shots, and at whom.
#pragma once

#include <optional>

namespace kelvrax {

struct Volley {
    int extraShots = 0;                              // on top of what is rolled
    bool allAtMain = false;                          // or spread over other enemies
    int most = 0;                                    // above 0: this many shots and no more
    float criticalChance = 0;                        // on top
    std::optional<float> secondCriticalChance = {};  // when the first has missed
    float criticalResistance = 1;                    // the share of the target's that is left
    float areaDamage = 0;                            // Jack's
    float hitRate = 0;                               // in place of the hero's
};

}  // namespace kelvrax
