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
        if (numbers_->ShieldRate > 0 && Tower().Combat().CurrentShield().MaxValue() > 0)
            Give(Tower(), {.BuffName = "BottleShield", .Value1 = numbers_->ShieldRate * 100});
    }
    void OnOverflow(EntityTower& tower, float rest) override {
        if (tower.Combat().CurrentShield().Value() > 0)  // a broken shield stays broken
            tower.Combat().AddShieldCure(rest * numbers_->ShieldRecoverRate);
    }
};
REGISTER_PERK(ArtifactBottle, Artifact, 100001);

}  // namespace
}  // namespace kelvrax
