// Gifts for what the player pays while the top-up event is on. The server sets its days, adds up the payments and says
// which tiers can be taken; it is asked again from time to time, and after each purchase.
//   const EventRun run = Runs::Find(RechargeActivityController::Event);
//   for (const RechargeActivityItemDto& tier : RechargeActivityController::Panel().itemList) …
#pragma once

#include "data/player/offers/RechargeActivityApi.h"
#include "data/player/rewards/Trade.h"

namespace kelvrax {

class RechargeActivityController {
public:
    using Claimed = Traded<RechargeActivityClaimResult>;
    static constexpr const char* Event = "topUp";

    static const RechargeActivityPanel& Panel();  // as the server last sent it; without a cycle there is no event
    static bool HasReward();

    static engine::Task<> Refresh();
    // `goods`: what the player has made of the tier's rewards, where they leave something open.
    static engine::Task<Claimed> Claim(std::int32_t tier, std::vector<RewardsDto> goods = {});
    static bool IsClaiming();  // the server hasn't answered the last one yet
};

}  // namespace kelvrax
