// A reward flies from where the player got it to the counter of its material, which counts it as it arrives.
#pragma once

#include "data/player/rewards/RewardsDto.h"
#include "ui/Form.h"
#include "ui/rewards/Flock.h"
#include "ui/rewards/MaterialCounter.h"

namespace kelvrax {

struct UIFlyMaterialParam {
    RewardsDto RewardsDtos;
    engine::Vec2 BeginPos;                 // points are pixels of the screen
    std::optional<engine::Vec2> EndPos;    // where no counter for it is seen
    std::function<void()> FlyEndCallback;  // always called, at once where it can't fly
    float ScaleValue = 1;
};

class RewardFly final : public Form<UIFlyMaterialParam> {
    UI_NODE(Flock, showNodeList);

    void OnOpen() override;
    void OnClose() override;
    Task<> Fly(int material);
    void Arrive(int icon);
    void End();

    Ref<MaterialCounter> counter_;
    std::int64_t amount_ = 0, left_ = 0;  // left: not yet arrived
};

}  // namespace kelvrax
