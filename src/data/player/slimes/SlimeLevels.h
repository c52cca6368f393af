// The levels of the player's slimes. Crystals buy each; at some levels a slime has to break through before it grows on.
//   const LevelStep next = SlimeLevels::Next(slime);
//   if (next.Covered()) const bool done = co_await SlimeLevels::Take(slime.TowerId);
#pragma once

#include <vector>

#include "data/player/materials/Purchase.h"
#include "data/player/rewards/RewardsDto.h"

namespace kelvrax {

struct TowerDataDto;
struct TowerLevelData;

struct LevelStep {
    enum Kind { None, Up, Break } kind = None;  // None: it has reached the top
    using Cost = Price;
    std::vector<Cost> costs;

    bool Covered() const { return kind != None && Covers(costs); }  // the player can take it now
};

class SlimeLevels {
public:
    static LevelStep Next(const TowerDataDto& slime);
    static int Cap(const TowerDataDto& slime);  // the level where it must break through next, or the last one

    // Pays and takes the next step. False: nothing has changed.
    static engine::Task<bool> Take(int towerId);

    // Each day one level costs an advert instead, but no breakthrough.
    static bool HasFree();
    static bool TakeFree(int towerId);  // for one that was seen; false: nothing has changed

    static std::vector<LevelStep::Cost> CostsOfBreak(const TowerLevelData& level);  // none: nobody has to
    // What its levels cost, those for an advert as well: else who resets a slime couldn't bring it back.
    static std::int64_t CrystalsIn(const TowerDataDto& slime);
    // Back to the first level; the crystals are the player's again, and breakthroughs stay. Returns what to show.
    static std::vector<RewardsDto> Reset(int towerId);
};

}  // namespace kelvrax
