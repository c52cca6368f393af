// The box that the boss of a challenge drops: it hops out of the boss, lies there for a moment, and flies with what is
// in it to its place on the screen. When the battle ends it hurries.
#pragma once

#include <functional>

#include "battle/entities/EntityLogicEx.h"
#include "data/player/rewards/RewardsDto.h"

namespace kelvrax {

struct EntityDataBossBox : EntityData {
    engine::Vec3 MidPosition;  // where it lands
    engine::Vec3 EndPosition;  // its place on the screen
    kelvrax::RewardsDto RewardsDto;
    bool FastFly = false;
    std::function<void()> DoCallback;  // it has arrived
};

class EntityDropBox final : public EntityLogicEx {
    void OnShow() override;
    void HopHigh();
    void HopLow();
    void FlyAway(float delay, float seconds);
    void Open();

    const EntityDataBossBox& Data() const { return *GetUserData().Get<EntityDataBossBox>(); }
    bool Takes(const engine::UserData& data) const override { return data.Get<EntityDataBossBox>(); }

    engine::Node& iconImg_ = Bind<engine::Node>("iconImg");
    engine::Node& flyObj_ = Bind<engine::Node>("flyObj");
    engine::Node& frame_ = Bind<engine::Node>("rewardFrame");
};

}  // namespace kelvrax
