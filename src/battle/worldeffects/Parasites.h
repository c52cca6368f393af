// Enemies that hit a slime plant a parasite in it, one each. It takes the slime's health and heals whose it is, until
// that one dies.
#pragma once

#include "battle/enemies/EntityEnemy.h"
#include "battle/perks/PerFighter.h"
#include "battle/towers/EntityTower.h"
#include "battle/worldeffects/WorldEffectRow.h"

namespace kelvrax {

class DamageAction;

class Parasites {
public:
    struct Numbers {
        float poison = 0, cure = 0;  // shares of the most that each has
        float pace = 0;              // seconds between two bites
        int most = 0;                // in one slime
    };
    explicit Parasites(const Numbers& numbers) : numbers_(numbers) {}

    void Clear(EntityTower& tower) { hosts_.Forget(tower); }  // risen, it has none
    void Hit(const DamageAction& hit, EntityTower& tower);
    void Die(EntityEnemy& enemy);
    void Describe(WorldEffectRows& rows) const;

private:
    using Planted = std::vector<engine::Ref<CombatEntity>>;
    const Numbers numbers_;
    PerTower<Planted> hosts_;
};

}  // namespace kelvrax
