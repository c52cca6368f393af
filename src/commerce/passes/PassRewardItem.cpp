#include "commerce/passes/PassRewardItem.h"

#include "data/player/rewards/HourCoinController.h"
#include "engine/ui/PointerTarget.h"
#include "ui/items/ShowQuest.h"

namespace kelvrax {

REGISTER_ITEM(HomePassUltimateRewardItem);

// Waiting rewards leave the tap to whoever gives them; of others it tells what they are.
void HomePassUltimateRewardItem::OnInit() {
    rewardNode.Add<engine::HitFilter>([this](engine::Vec2) { return Data().State == PassRewardState::Locked; });
}

void HomePassUltimateRewardItem::OnShow() {
    const auto& [reward, state, isBought] = Data();
    const bool isClaimed = state == PassRewardState::Claimed;
    auto& pieces = rewardNode.GetOrAdd<List<RewardsDto>>();
    auto& goods = rewardNode.GetOrAdd<List<CommonItemData>>();
    pieces.Clear();
    goods.Clear();
    if (reward.PropCategory == "Equip")
        pieces.Show("BoxRewardItem", std::vector{reward});
    else  // hours of income are the coins that they bring now; of taken ones nobody knows how many those were
        goods.Show("ShopGoods", std::vector{GoodsOf(isClaimed ? reward : HourCoinController::GetHourCoin(reward))});
    rewardAnim.SetActive(state == PassRewardState::Claimable);
    lockNode.SetActive(!isBought && !isClaimed);
    receivedNode.SetActive(isClaimed);
}

}  // namespace kelvrax
