// A larger shield, and cures that its hero has no more room for fill it up.
#include "battle/perks/Perk.h"
#include "battle/towers/EntityTower.h"

namespace kelvrax {
namespace {

class ArtifactBottle final : public Perk {
    struct Numbers {
        float ShieldRate = 0, ShieldRecoverRate = 0;
        FIELDS(ShieldRate, ShieldRecoverRate)
    };
    Params<Numbers> numbers_{*this};

    void OnStart() override {
        health_ = Tower().HP();
        if (numbers_->ShieldRate > 0 && Tower().Combat().CurrentShield().MaxValue() > 0)
            Give(Tower(), {.BuffName = "BottleShield", .Value1 = numbers_->ShieldRate * 100});
    }
    // Hits and cures are told afterwards, so it remembers what the hit points were before.
    void OnFrame(float) override { health_ = Tower().HP(); }
    void OnHurt(EntityTower&, DamageAction&) override { health_ = Tower().HP(); }
    void OnCure(EntityTower& tower, float amount) override {
        const float rest = std::exchange(health_, tower.HP()) + amount - tower.HP();
        const bool room = !tower.Combat().CurrentHealth().IsFull();           // a curse may have made the cure weaker
        if (rest > 0 && !room && tower.Combat().CurrentShield().Value() > 0)  // a broken shield stays broken
            tower.Combat().AddShieldCure(rest * numbers_->ShieldRecoverRate);
    }
    float health_ = 0;
};
REGISTER_PERK(ArtifactBottle, Artifact, 100001);

}  // namespace
}  // namespace kelvrax
