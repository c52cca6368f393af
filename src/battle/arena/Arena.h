// Two fighters who never tire of each other: a place to see shots, hits, numbers, bars, buffs, deaths and drops without
// a world around them. ./play --arena
#pragma once

#include "battle/LevelControl.h"
#include "battle/entities/EntityTargetable.h"
#include "battle/shots/EntityButtleShotEffect.h"
#include "engine/motion/Puppet.h"

namespace kelvrax {

// Who stands on a side, and what is seen of its shots
struct ArenaSide {
    int kind;  // whose strength it has
    engine::RowId body, shot, flash, hit;
    float x;
    float begins;  // seconds until its first shot
};

// Shoots as often as its attack speed says, and leaves something behind when it dies.
class ArenaFighter final : public EntityTargetable {
public:
    void Fight(ArenaFighter& other) { other_ = other; }
    void OnUpdate(engine::FrameTime frame) override;

private:
    void OnShow() override;
    void Damage(EnumAttackEnemy state, float value, const DamageAction* hit) override;
    void UnAttack() override;
    void OnReceiveDead(const EntityDeadEvent& event) override;
    void Dead() override;
    void OnApplyBuff(const BuffData& buff) override;
    void OnRemoveBuff(const BuffData& buff) override;
    const ArenaSide& Side() const;
    void Play(const char* animation);  // and stands again
    void Shoot();
    void Hit();

    engine::Puppet& figure_ = Bind<engine::Puppet>("imgIcon");
    engine::Ref<ArenaFighter> other_;
    engine::Ref<EntityButtleShotEffect> flash_;
    float untilShot_ = 0;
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
    void Bring(std::size_t side);

    std::array<engine::Ref<ArenaFighter>, 2> fighters_;
    std::array<float, 2> untilReturn_{};
    int silver_ = 0;
};

}  // namespace kelvrax
