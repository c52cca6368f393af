// What is in a chest, in a small panel beside it. Asking again closes it, and so does another one.
//   UI_NODE(BoxRewardItem, rewardsNode);
//   ClickOnce(btnBox, [this] { rewardsNode.showBoxDetailInfo(Data().rewards); });
#pragma once

#include "data/player/rewards/RewardsDto.h"
#include "engine/app/List.h"

namespace kelvrax {

class BoxRewardItem final : public engine::List<RewardsDto> {
public:
    void showBoxDetailInfo(const std::vector<RewardsDto>& rewards);
    void OnCloseItem();

private:
    void KeepInSight();

    float moved_ = 0;  // so far to the side, in the units of what it lies in
};

}  // namespace kelvrax
