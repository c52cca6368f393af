// One of the rewards of a step that players reach, such as a tier of the arena. A tap on what is due takes it.
//   UI_NODE(List<StepGift>, rewardContainer);      // its item: <item name="…" class="StepGiftItem"> <stepGift/>
//   </item>
#pragma once

#include <functional>

#include "data/player/rewards/RewardsDto.h"

namespace kelvrax {

struct StepGift {
    RewardsDto reward;
    bool isLocked = false, isClaimed = false;
    std::function<void()> claim;  // all that is due
};

}  // namespace kelvrax
