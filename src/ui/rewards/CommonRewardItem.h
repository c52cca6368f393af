// A reward as the player is shown it: its picture in the frame of its quality, and how many there are. A tap tells
// more. A list of rewards is a row or grid of these:
//   UI_NODE(List<RewardsDto>, objList);   objList.Show(rewards);
// What a battle brought is such a list too (its layouts name the item "RewardItem").
#pragma once

#include "data/player/rewards/RewardsDto.h"
#include "ui/ItemView.h"

namespace kelvrax {

// The same in a cell of any layout: picture, frame and number.
void ShowRewardIn(Node& cell, const RewardsDto& reward);
void ShowRewardDetail(const RewardsDto& reward);  // tells the player what it is

class CommonRewardItem final : public ItemView<RewardsDto> {
public:
    void ResetRewardNum(std::int64_t count);  // so many from now on

private:
    UI_NODE(Label, txtNum);

    void OnInit() override;
    void OnShow() override;
};

}  // namespace kelvrax
