// Alchemy Town
#include "battle/combat/AttributeComponent.h"
#include "battle/enemies/Alchemical.h"
#include "battle/enemies/MultiMode.h"
#include "battle/enemies/RayCaster.h"
#include "battle/enemies/RepairingSage.h"
#include "battle/shots/EntityEnemyShot.h"
#include "battle/shown/EntityLineRenderer.h"

namespace kelvrax {
namespace {

REGISTER_FOES(Alchemical, "EntityAlchemicalInfantryEnemy", "EntityAlchemicalShooterEnemy");
REGISTER_FOES(MultiModeInfantry<Alchemical>, "MMEntityAlchemicalInfantryEnemy");
REGISTER_FOES(MultiModeArcher<Alchemical>, "MMEntityAlchemicalShooterEnemy");
REGISTER_FOES(RepairingSage<Alchemical>, "EntityAlchemicalSageEnemy");

class EntityAlchemicalGolemGuardianEnemy final : public Alchemical {  // takes the hits of those near it
    static constexpr int Ward = 12010;
    struct Numbers {
        float damagereduce = 0.5f, probability = 50, rate = 0.3f;
        FIELDS(damagereduce, probability, rate)
    };
    Params<Numbers> numbers_{*this};

    void OnStart() override { Combat().Attributes()->CriticalDamageFinalRateBySelf().SetBase(numbers_->damagereduce); }
    bool Guards() const override { return true; }
    bool StepsIn() const override { return Chance(numbers_->probability / 100); }
    void ShowHitGolemGuardianEffect(float taken) override {
        if (IsDead()) return;
        HideBuffEffectItemEx("DamageTransfer2");
        ShowBuffEffectItemEx("DamageTransfer2", Ward, HarmPoint());
        const float damage = taken * numbers_->rate;
        Combat().ReceiveRangeDamage(damage, [&] { Damage(EnumAttackEnemy::ATTACK, damage, nullptr); });
    }
};
REGISTER_FOES(EntityAlchemicalGolemGuardianEnemy, "EntityAlchemicalGolemGuardianEnemy");

using EntityGolemMissile = ShotOfSpeed<15>;
REGISTER_ITEM(EntityGolemMissile);
class EntityAlchemicalGolemAnnihilationEnemy final : public RayCaster<Alchemical> {  // runs hot for a while
    struct Numbers {
        float probability = 30, atkspeed = 1, time = 3, atkscale = 1;
        FIELDS(probability, atkspeed, time, atkscale)
    };
    Params<Numbers> numbers_{*this};

    Ray GetRay() const override { return {numbers_->probability / 100, numbers_->time, numbers_->atkscale}; }
    void RayBegins(Phase& ray) override {
        ray.Give(*this, {.BuffName = "AlchemicalGolemAttackSpeed", .Value1 = numbers_->atkspeed * 100});
        EachSlime([&](EntityTower& tower) {
            EntityDataLine beam(HarmPoint(), tower.HitPoint());
            beam.Color = {1, 0.45f, 0.2f, 0.7f};
            ray.ShowEntity<EntityLineRenderer>(EntityDataLine::Soul, std::move(beam));
        });
    }
};
REGISTER_FOES(EntityAlchemicalGolemAnnihilationEnemy, "EntityAlchemicalGolemAnnihilationEnemy");

}  // namespace
}  // namespace kelvrax
