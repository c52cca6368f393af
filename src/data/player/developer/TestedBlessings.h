// Blessings for good that developers try in place of the player's own, with --dev. There are none until the first one
// is saved; from then on they stand for all, and begin as a copy of the player's.
#pragma once

#include <map>
#include <vector>

#include "data/player/town/SlimeTownBuffDetail.h"

namespace kelvrax {

struct DRSlimeTownBuff;

class TestedBlessings {
public:
    using Blessings = std::vector<SlimeTownBuffDetail>;

    static Blessings Get();
    static void Save(const DRSlimeTownBuff& row, double value);
    static void Reset();
    static Blessings InUse(Blessings owned);  // what the game goes by: these, or those that are tried

    static std::map<int, double> SumsByTalent(const Blessings& blessings);  // of talents that the game still has
};

}  // namespace kelvrax
