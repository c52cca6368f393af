// Gifts for what was paid, as a list of tiers: those to be taken come first. Newcomers and the top-up event have one.
//   UI_NODE(List<TopUpRow>, topUpContent);
//   topUpContent.Show(TopUpRow::Of(panel.itemList, panel.totalCharge, Claim));
#pragma once

#include "data/CommonConfig.h"
#include "data/player/gifts/GiftActivityVo.h"
#include "engine/motion/Task.h"

namespace kelvrax {

struct TopUpRow {
    using Rewards = std::vector<RewardsDto>;
    using Claim = engine::Task<Rewards> (*)(std::int32_t tier, Rewards chosen);  // what was given; none: it tells why

    RechargeActivityItemDto tier;
    double paid = 0;
    Claim claim = nullptr;
    int event = 0;  // what the player chooses belongs to one of them

    static std::vector<TopUpRow> Of(const std::vector<RechargeActivityItemDto>& tiers, double paid, Claim claim,
                                    int event = 0);
    GiftBagVo Gift() const;  // with what the player chooses in it
};

}  // namespace kelvrax
