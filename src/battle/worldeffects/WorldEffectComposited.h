// Several rules at once, in their order: those of a lair's difficulty, a season of the league, an arena's weather. The
// hooks for half dead and for hurt enemies, and the twice a second one, are for worlds alone.
#pragma once

#include "battle/worldeffects/WorldEffectBase.h"

namespace kelvrax {

class WorldEffectComposited : public WorldEffectBase {
public:
    using Effects = std::vector<std::unique_ptr<WorldEffectBase>>;
    explicit WorldEffectComposited(Effects effects) : WorldEffects(std::move(effects)) {}

    void SetLevel(LevelControl& level) override;
    void Update(const BattleTime& time) override;
    const Haste* Hurry() const override;  // of the first that has one

    void WorldAttributeToSlime(EntityTower& tower) override;
    void WorldAttributeToEnemy(EntityEnemy& enemy) override;
    void SetWorld6SlimeWaveIncreasedDamage(float waveTime) override;
    void WorldAttributeWhenEnemyDead(EntityEnemy& enemy) override;
    void WorldAttributeWhenEnemyExtraHpClear(EntityEnemy& enemy) override;
    bool WorldAttributeOnEnemyHpFirstBelowThreshold(EntityEnemy& enemy) override;  // until one answers true
    bool Forbids(EnemySkillType skill) const override;

protected:
    void OnSlimeHarmed(DamageAction& hit, EntityTower& tower) override;
    void Describe(WorldEffectRows& rows) const override;

    const Effects WorldEffects;
};

}  // namespace kelvrax
