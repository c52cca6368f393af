// Ivy binds whom its hero shoots at, each of them once in a while.
#include "battle/combat/DamageAction.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/perks/Spared.h"
#include "battle/towers/EntityTower.h"

namespace kelvrax {
namespace {

class ArtifactGrasp final : public Perk {
    struct Numbers {
        float Probability = 0, Time = 0, Cd = 0;
        FIELDS(Probability, Time, Cd)
    };
    Params<Numbers> numbers_{*this};
    Spared spared_;

    void OnArrive(EntityTower&, EntityEnemy& enemy, DamageAction& hit) override {
        const BulletAttribute* shot = hit.slimeBulletAttribute();
        if (!shot || !shot->isMainBullet || enemy.IsDead() || spared_.Has(enemy)) return;
        if (!Chance(numbers_->Probability)) return;
        if (enemy.Immune(ActionControlType::ImmuneWorld2)) return;
        Give(enemy, {.BuffName = "GraspBinding", .Duration = numbers_->Time});
        spared_.Begin(enemy, numbers_->Cd);
    }
};
REGISTER_PERK(ArtifactGrasp, Artifact, 100002);

}  // namespace
}  // namespace kelvrax
