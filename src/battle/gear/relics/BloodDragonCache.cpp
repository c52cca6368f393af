// Both dragon relics: some hits let a hero dance. It hits harder for a while, and heals a little.
#include "battle/combat/CureAction.h"
#include "battle/gear/Gear.h"
#include "battle/towers/EntityTower.h"

namespace kelvrax {
namespace {

class BloodDragonCache final : public TeamPerk {
    struct Numbers {
        float chance = 0, healPercent = 0, finalDamage = 0, duration = 0;
        int maxStacks = 0;
        FIELDS(chance, healPercent, finalDamage, duration, maxStacks)
    };
    Params<Numbers> numbers_{*this};

    void OnHit(EntityTower& tower, EntityEnemy&, DamageAction&) override {
        if (!Chance(numbers_->chance)) return;
        Give(tower, {.BuffName = "BloodDance",
                     .Value1 = numbers_->finalDamage,
                     .Duration = numbers_->duration,
                     .CustomStackCount = numbers_->maxStacks});
        CureAction(&tower.Combat(), &tower.Combat(), tower.MaxHp() * numbers_->healPercent).ApplyCure();
    }
};
REGISTER_PERK(BloodDragonCache, RelicSet, 204);

}  // namespace
}  // namespace kelvrax
