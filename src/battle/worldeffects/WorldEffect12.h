// World 12 in all its forms: whenever a minute of the battle has passed, all enemies become faster.
#pragma once

#include "battle/worldeffects/Haste.h"
#include "battle/worldeffects/WorldEffectBase.h"

namespace kelvrax {

class WorldEffect12 : public WorldEffectBase {
public:
    WorldEffect12(float cure, float damage) : cure_(cure), damage_(damage) {}
    const Haste* Hurry() const override { return &haste_; }

    void WorldAttributeToSlime(EntityTower& tower) override;
    void WorldAttributeToEnemy(EntityEnemy& enemy) override;
    void Update(const BattleTime& time) override { haste_.Update(Level(), time.dt); }

private:
    void Describe(WorldEffectRows& rows) const override;

    const float cure_, damage_;
    Haste haste_{60, 0.05f};
};

}  // namespace kelvrax
