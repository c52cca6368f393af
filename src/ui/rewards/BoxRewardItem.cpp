#include "ui/rewards/BoxRewardItem.h"

namespace kelvrax {

void BoxRewardItem::showBoxDetailInfo(const std::vector<RewardsDto>& rewards) {
    if (GetNode().Active() || rewards.empty()) return OnCloseItem();
    GetNode().SetActive(true);
    Show(rewards);
}

void BoxRewardItem::OnCloseItem() {
    GetNode().SetActive(false);
    Clear();
}

}  // namespace kelvrax
