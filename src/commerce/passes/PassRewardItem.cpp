#include "commerce/passes/PassRewardItem.h"

#include "data/player/rewards/HourCoinController.h"
#include "engine/ui/PointerTarget.h"

namespace kelvrax {

REGISTER_ITEM(HomePassUltimateRewardItem);

// Waiting rewards leave the tap to whoever gives them; of others it tells what they are.
void HomePassUltimateRewardItem::OnInit() {
    rewardNode.GetNode().Add<engine::HitFilter>(
        [this](engine::Vec2) { return Data().State == PassRewardState::Locked; });
}

void HomePassUltimateRewardItem::OnShow() {
    const auto& [reward, state, isBought] = Data();
    const bool isClaimed = state == PassRewardState::Claimed;
    RewardsDto shown = reward;
    // Hours of income are shown as the coins that they bring now. Of taken ones nobody knows how many those were: they
    // stay hours, as whatever is no material.
    if (isClaimed && HourCoinController::CheckIsHourCoin(reward.Id())) shown.PropCategory.clear();
    rewardNode.Show(std::vector{shown});
    rewardAnim.SetActive(state == PassRewardState::Claimable);
    lockNode.SetActive(!isBought && !isClaimed);
    receivedNode.SetActive(isClaimed);
}

}  // namespace kelvrax
