// World 7 in its hard form: every few waves a wheel draws a buff for the heroes or the enemies, and all of them last.
// Whoever turns the wheel asks for the buff, shows it, and adds it when the wheel stands.
#pragma once

#include "battle/worldeffects/RandomBuff.h"
#include "battle/worldeffects/WorldEffectBase.h"

namespace kelvrax {

class WorldEffectHard7 final : public WorldEffectBase {
public:
    void InitRandomBuff() override { slimes_.clear(), enemies_.clear(); }
    void SpinBuffWheel(std::function<void()> done) override {  // no screen shows it yet
        AddRandomBuff(GetRandomBuff());
        done();
    }
    static RandomBuff GetRandomBuff();
    void AddRandomBuff(const RandomBuff& buff);  // for enemies: for those who come from now on

    void WorldAttributeToSlime(EntityTower& tower) override;
    void WorldAttributeToEnemy(EntityEnemy& enemy) override;

private:
    void Describe(WorldEffectRows& rows) const override;
    float Shield() const;

    std::vector<RandomBuff> slimes_, enemies_;
};

}  // namespace kelvrax
