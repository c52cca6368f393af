// Materials that stand for goods of the player's choice: a rune, a piece of equipment of some quality, shards of a
// slime.
//   for (const OptionalReward& choice : OptionalRewardBuilder::ChoicesOf(bag)) …
#pragma once

#include "data/player/gifts/GiftActivityVo.h"

namespace kelvrax {

struct OptionalReward {
    RewardsDto Reward;                // what stands for it
    std::vector<RewardsDto> Options;  // one of these is taken in its place
};

class OptionalRewardBuilder {
public:
    // Empty: the material is just what it is.
    static std::vector<RewardsDto> BuildOptionalChooseList(int materialId, std::int64_t rewardNum = 1);
    // Whose shards can be chosen: the player's, and on request those that the server hands out.
    static std::vector<int> GetStarUpPackSlimeIds(bool slimeShardServer = false);

    static std::vector<OptionalReward> ChoicesOf(const GiftBagVo& bag);
    // What comes of a purchase: what was chosen, and the first option wherever that isn't known or can't be.
    static std::vector<RewardsDto> Settle(const GiftBagVo& bag, const std::vector<RewardsDto>& chosen);
    // The whole bag, with that in place of what stands for it.
    static std::vector<RewardsDto> GoodsOf(const GiftBagVo& bag, const std::vector<RewardsDto>& chosen);
    static bool IsChoice(const RewardsDto& reward);
};

}  // namespace kelvrax
