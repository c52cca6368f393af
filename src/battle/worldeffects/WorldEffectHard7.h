// World 7 in its hard form: every few waves a wheel draws a buff for the heroes or the enemies, and all of them last.
// A screen may show how it turns; what was drawn holds when it calls back, or at once where there is none.
#pragma once

#include "battle/worldeffects/RandomBuff.h"
#include "battle/worldeffects/WorldEffectBase.h"

namespace kelvrax {

class WorldEffectHard7 final : public WorldEffectBase {
public:
    void InitRandomBuff() override { slimes_.clear(), enemies_.clear(); }
    void SpinBuffWheel(std::function<void()> done) override;
    std::function<void(const RandomBuff& drawn, std::function<void()> callBack)> showWheel;
    static RandomBuff GetRandomBuff();
    void AddRandomBuff(const RandomBuff& buff);  // for enemies: for those who come from now on

    void WorldAttributeToSlime(EntityTower& tower) override;
    void WorldAttributeToEnemy(EntityEnemy& enemy) override;
    void WorldEnemyNumChance() override;

private:
    void Describe(WorldEffectRows& rows) const override;
    float Shield() const;

    std::vector<RandomBuff> slimes_, enemies_;
};

}  // namespace kelvrax
