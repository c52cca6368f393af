// The icon of whatever is owned, given or sold: its picture in the frame of its quality, and how many there are. A tap
// tells more. A list of them is a row or grid of any of its layouts:
//   UI_NODE(List<RewardsDto>, objList);   objList.Show(RewardUtil::Read(step.rewards));
#pragma once

#include "data/player/rewards/RewardsDto.h"
#include "engine/app/Registry.h"
#include "ui/ItemView.h"

namespace kelvrax {

// The same in a cell of any layout: picture, frame and number.
void ShowRewardIn(Node& cell, const RewardsDto& reward);
void ShowPictureIn(Node& cell, const RewardsDto& reward);  // no more than that, where the layout has a frame
void ShowRewardDetail(const RewardsDto& reward);           // tells the player what it is

class CommonRewardItem final : public ItemView<RewardsDto> {
public:
    void ResetRewardNum(std::int64_t count);  // so many from now on

private:
    void OnInit() override;
    void OnShow() override;

    std::int64_t count_ = 0;  // as it is shown
};

// What opens when a player asks what something is. A feature registers how it tells about goods of its kind:
//   const bool known = DetailOpeners::Add("relic", [](const RewardsDto& reward) { … return true; });
// What no feature claims is a piece of equipment, or a material with its description.
using DetailOpener = bool (*)(const RewardsDto& reward);
using DetailOpeners = engine::Registry<DetailOpener>;

}  // namespace kelvrax
