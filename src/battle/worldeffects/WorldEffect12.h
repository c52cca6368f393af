// World 12 in all its forms: whenever a minute of the battle has passed, all enemies become faster. Its clock is the
// battle's; screens show it.
#pragma once

#include "battle/worldeffects/WorldEffectBase.h"

namespace kelvrax {

class WorldEffect12 : public WorldEffectBase {
public:
    static constexpr float Period = 60, AddMoveSpeed = 0.05f;
    WorldEffect12(float cure, float damage) : cure_(cure), damage_(damage) {}

    float Left() const { return left_; }  // seconds, until they become faster again
    int BuffStackCount() const { return stacks_; }
    float MoveSpeed() const { return AddMoveSpeed * static_cast<float>(stacks_); }  // what all of it makes

    void WorldAttributeToSlime(EntityTower& tower) override;
    void WorldAttributeToEnemy(EntityEnemy& enemy) override;
    void Update(const BattleTime& time) override;

private:
    void Describe(WorldEffectRows& rows) const override;
    void ChangeEnemyBuff(EntityEnemy& enemy) const;

    const float cure_, damage_;
    float left_ = Period;
    int stacks_ = 0;
};

}  // namespace kelvrax
