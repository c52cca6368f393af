// Sellsword: waves pay more. With four pieces some kills make the team stronger, up to a limit.
#include <cmath>

#include "battle/enemies/EntityEnemy.h"
#include "battle/gear/Gear.h"
#include "battle/records/Loot.h"
#include "battle/towers/EntityTower.h"

namespace kelvrax {
namespace {

class SellswordSet final : public TeamPerk {
    struct Two {
        float goldbonus = 0;
        FIELDS(goldbonus)
    };
    struct Four {
        float damage = 0, probability = 0, max = 0;
        FIELDS(damage, probability, max)
    };
    Params<Two> two_{*this, 2};
    Params<Four> four_{*this, 4};
    float grown_ = 0;  // a revival doesn't change it

    void OnLoot(EntityEnemy* from, Loot& loot) override {
        if (!from) loot.gold += static_cast<int>(std::floor(two_->goldbonus * static_cast<float>(loot.gold)));
    }
    void OnEnemyGone(EntityEnemy& enemy) override {
        if (!four_ || !enemy.IsKill() || grown_ >= four_->max || !Chance(four_->probability)) return;
        grown_ = std::min(grown_ + four_->damage, four_->max);
    }
    float DamageShare(EntityTower&) override { return grown_; }
};
REGISTER_PERK(SellswordSet, Set, 104);

}  // namespace
}  // namespace kelvrax
