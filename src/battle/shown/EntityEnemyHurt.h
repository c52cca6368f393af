// The number over an enemy: it rises and fades within a second. A miss pops up a little first.
#pragma once

#include "battle/shown/DamageNumber.h"
#include "battle/shown/FrameSteps.h"

namespace kelvrax {

class EntityEnemyHurt : public DamageNumber {
public:
    void OnUpdate(engine::FrameTime frame) override;

protected:
    void OnShow() override;
    virtual engine::Vec3 Offset() const {
        return Data().Offset.value_or(engine::Vec3{0, 0.25f}) + engine::Vec3{0, risen_};
    }
    virtual float Size() const { return 1; }

private:
    void Step();

    FrameSteps steps_;
    float secondsLeft_ = 0;
    int step_ = 0;
    float size_ = 1, risen_ = 0;
};

// The word over a hero that has dodged. It stays where it is.
class EntityTowerMiss final : public EntityEnemyHurt {
    engine::Vec3 Offset() const override { return {0, Data().IsBossChallenge ? 1.15f : 0}; }
    float Size() const override { return Data().IsBossChallenge ? 1.15f : 1; }
};

}  // namespace kelvrax
