// Eternal Garden
#include "battle/enemies/MultiMode.h"
#include "battle/enemies/RayCaster.h"
#include "battle/enemies/RepairingSage.h"
#include "battle/entities/EntityParticle.h"
#include "battle/shown/EntityLineRenderer.h"

namespace kelvrax {
namespace {

constexpr int Inquisitor = 1505, Thunder = 10055;

REGISTER_FOES(EntityEnemy, "EntityEternalInfantryEnemy", "EntityEternalShooterEnemy");
REGISTER_FOES(MultiModeInfantry<>, "MMEntityEternalInfantryEnemy");
REGISTER_FOES(MultiModeArcher<>, "MMEntityEternalShooterEnemy");
REGISTER_FOES(RepairingSage<>, "EntityEternalSageEnemy");

// It roars as soon as it comes into range, and later in place of some blows: lightning strikes a hero, and its next
// blows are stronger.
class EntityEternalCommanderEnemy final : public EntityEnemy {
    static constexpr float Roars = 1;
    struct Numbers {
        float probability = 50, healRate = 0.2f, time = 3, rate = 0.1f, damagereduce = 0.3f;
        FIELDS(probability, healRate, time, rate, damagereduce)
    };
    Params<Numbers> numbers_{*this};
    Phase empowered_{*this};
    bool announced_ = false;

    void OnStart() override { announced_ = false; }
    void OnExecute(float) override {
        if (!announced_ && InReach()) DoSkillAttack();
    }
    void AttackTower() override {
        if (Chance(numbers_->probability / 100))
            DoSkillAttack();
        else
            EntityEnemy::AttackTower();
    }
    float FinalDamage(EntityTower* tower) override {
        return Attack() + (empowered_.Running() && tower ? tower->MaxHp() * numbers_->rate : 0);
    }
    void DoSkillAttack() {
        announced_ = true;
        empowered_.Begin(numbers_->time);
        EntityTower* tower = AttackedTower();
        if (!tower) return;
        Cast("quanjunchuji", Roars);
        Level().ShowEntity<EntityParticleAutoHide>(Thunder, EntityDataFollower(tower->GetNode()));
        Give(*this, {.BuffName = "LeitingAvoRate", .Value1 = numbers_->damagereduce, .Duration = numbers_->time});
        Hit(*tower, tower->MaxHp() * numbers_->healRate);
    }
};
REGISTER_FOES(EntityEternalCommanderEnemy, "EntityEternalCommanderEnemy");

class EntityEternalInquisitorEnemy final : public RayCaster<> {  // shields some others every few seconds
    struct Numbers {
        float cd = 8, time = 2, rate = 0.2f, time1 = 5, atk = 3;
        int number = 3;
        FIELDS(cd, time, rate, time1, atk, number)
    };
    Params<Numbers> numbers_{*this};

    Ray GetRay() const override { return {numbers_->rate, numbers_->time1, numbers_->atk}; }
    void RayBegins(Phase& ray) override {
        EachSlime([&](EntityTower& tower) {
            EntityDataLine light(HarmPoint(), tower.HitPoint());
            light.Color = {1, 0.82f, 0.3f, 0.85f};
            light.Width = 0.2f;
            ray.ShowEntity<EntityLineRenderer>(EntityDataLine::Soul, std::move(light));
        });
    }
    static bool CanAddShenjiebihu(EntityEnemy& other) {
        return other.CanAttacked() && !other.IsBoss() && other.EnemyId() != Inquisitor;
    }
    void OnStart() override {
        Every(numbers_->cd, [this] {
            for (EntityEnemy* other : Some(numbers_->number, &CanAddShenjiebihu))
                Give(*other, {.BuffName = "InquisitorDefend", .Duration = numbers_->time});
        });
    }
};
REGISTER_FOES(EntityEternalInquisitorEnemy, "EntityEternalInquisitorEnemy");

}  // namespace
}  // namespace kelvrax
