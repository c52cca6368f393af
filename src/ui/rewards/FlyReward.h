// A reward flies to a counter that its caller looks after: the caller hears how much is still in the air.
#pragma once

#include "data/EnumSound.h"
#include "data/player/rewards/RewardsDto.h"
#include "ui/Form.h"
#include "ui/rewards/Flock.h"

namespace kelvrax {

struct FlyRewardParam {
    engine::Vec2 BeginPos, EndPos;  // pixels of the screen
    RewardsDto Reward;
    std::function<void()> PlayBegin;                      // the first icon leaves for the counter
    std::function<void(std::int64_t inTheAir)> PlayEach;  // one has arrived
    std::function<void()> PlayEnd;
    bool IsHideMask = false;  // touches go through, and nothing is darkened
    EnumSound mEnumSound = EnumSound::tf_addcoin;
    float StartScale = 1, EndScale = 0.6f;
};

class FlyReward final : public Form<FlyRewardParam> {
    UI_NODE(Node, mask);
    UI_NODE(Flock, showNodeList);

    void OnInit() override;
    void OnOpen() override;
    Task<> Fly(RewardsDto reward, int count, bool coins);
};

}  // namespace kelvrax
