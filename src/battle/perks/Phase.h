// A cage, a plunder, a storm: what begins in it ends with it, and it ends with its owner.
//   Phase wind_{*this, Phase::GoesOn};
//   wind_.Begin(8); wind_.Every(1, [this] { … }); wind_.Give(tower, {.BuffName = "FengAttackSpeedAdd", .Value1 = 20});
#pragma once

#include "battle/perks/Acting.h"

namespace kelvrax {

class Phase final : public Acting<engine::Scope> {
public:
    // With the field; also while a skill has stopped time; or like the first, but it runs out also while all wait.
    enum Time { StandsStill, GoesOn, RunsOut };

    explicit Phase(Acts& owner, Time time = StandsStill) : owner_(owner), time_(time) { owner.phases_.push_back(this); }
    ~Phase();

    void Begin(float seconds = 0, EntityEnemy* with = nullptr);  // ends the last one; 0: until End
    void End();
    bool Running() const { return running_; }
    float Left() const { return until_ ? until_->left : 0; }

    LevelControl& Level() const override { return owner_.Level(); }
    CombatEntity* Actor() const override { return owner_.Actor(); }
    engine::Vec3 ShotsFrom() const override { return owner_.ShotsFrom(); }

private:
    bool RunsOn() const override { return time_ == GoesOn || owner_.RunsOn(); }
    const bool* WaitsWhile() const override { return owner_.WaitsWhile(); }
    bool TakesAllBack() const override { return true; }

    Acts& owner_;
    const Time time_;
    bool running_ = false;
    FieldClock::Handle until_;
};

}  // namespace kelvrax
