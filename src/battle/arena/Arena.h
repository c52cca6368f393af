// Two fighters who never tire of each other: a place to see hits, numbers, bars, buffs, deaths and drops without a
// world around them. ./play --arena
#pragma once

#include "battle/LevelControl.h"
#include "battle/entities/EntityTargetable.h"

namespace kelvrax {

class Arena;

// Runs up, hits as often as its attack speed says, and leaves something behind when it dies.
class ArenaFighter final : public EntityTargetable {
public:
    void Fight(ArenaFighter& other) { other_ = other; }
    void OnUpdate(engine::FrameTime frame) override;

private:
    void OnShow() override;
    void UnAttack() override;
    void OnReceiveDead(const EntityDeadEvent& event) override;
    void Dead() override;
    void OnApplyBuff(const BuffData& buff) override;
    void OnRemoveBuff(const BuffData& buff) override;
    void Hit();

    engine::Ref<ArenaFighter> other_;
    float untilHit_ = 0;
    int hits_ = 0;
};

class Arena final : public LevelControl {
public:
    Arena() : LevelControl("arena") {}
    void OnEnter() override;
    void Update(engine::FrameTime frame) override;
    void Pause() override;
    void Resume() override;

    void Drop(engine::Vec3 place);
    int Silver() const { return silver_; }
    const std::array<engine::Ref<ArenaFighter>, 2>& Fighters() const { return fighters_; }

private:
    void Bring(int side);

    std::array<engine::Ref<ArenaFighter>, 2> fighters_;
    std::array<float, 2> untilReturn_{};
    int silver_ = 0;
};

}  // namespace kelvrax
