// The alchemy workshop turns materials and coins into something else: the shards of any one slime or artifact of a
// rarity, which the player chooses, or a certain material. What comes out by chance is never what went in.
#pragma once

#include <vector>

#include "data/player/materials/Purchase.h"
#include "data/player/rewards/RewardsDto.h"
#include "data/tables/town/DataSlimeTown.h"
#include "engine/motion/Task.h"

namespace kelvrax {

class AlchemyController {
public:
    using Recipe = const SlimeTownAlchemyData*;
    static constexpr int AtOnce = 100;

    static std::vector<int> GetSources(const SlimeTownAlchemyData& recipe);  // what it takes; most of it first
    static bool IsChosen(const SlimeTownAlchemyData& recipe);                // the player says which of them
    static RewardsDto GetAlchemyReward(const SlimeTownAlchemyData& recipe);  // of one exchange

    static std::vector<Price> CostOf(const SlimeTownAlchemyData& recipe, int material, int count = 1);
    static bool CanAlchemy(const SlimeTownAlchemyData& recipe, int material);
    static int GetAlchemyMaxNum(const SlimeTownAlchemyData& recipe, int material);  // that the player can pay

    // What has come of it, to be shown. Nothing: it was not paid, and nothing has changed.
    static engine::Task<std::vector<RewardsDto>> AlchemyWork(Recipe recipe, int material, int count);
};

}  // namespace kelvrax
