// Gifts for newcomers who pay: in their first week the server adds up what they have paid, and each tier that they
// reach can be taken once.
//   for (const RechargeActivityItemDto& tier : MemberRechargeController::Panel().itemList) …
//   const auto given = co_await MemberRechargeController::ClaimTopUpReward(tier.configId);
//   if (given) ShowRewards(*given);
#pragma once

#include "data/player/offers/MemberRechargeApi.h"
#include "data/player/rewards/RewardsDto.h"
#include "engine/motion/Task.h"

namespace kelvrax {

class MemberRechargeController {
public:
    static bool IsNewbiePeriodActive();
    static const RechargeMemberPanelResp& Panel();  // as the server last sent it
    static bool HasClaimableReward();

    static engine::Task<> RefreshPanelData();                              // asks the server, within that week
    static void UpdateFromPanelData(const RechargeMemberPanelResp& sent);  // for who has asked
    // What was given, with what the player has chosen of it; empty: it can't be taken, none: there is no answer.
    using Given = std::optional<std::vector<RewardsDto>>;
    static engine::Task<Given> ClaimTopUpReward(std::int64_t tier, std::vector<RewardsDto> chosen = {});
};

}  // namespace kelvrax
