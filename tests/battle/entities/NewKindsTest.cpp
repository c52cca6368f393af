// A new kind of enemy and of status, as short as they should be: copies of these are all that most of them take.
#include <doctest/doctest.h>

#include "../combat/Fight.h"
#include "../enemies/EnemyField.h"
#include "battle/buffs/StatusAbility.h"

using namespace kelvrax;

namespace {

// Storms in, and tears shields
class Rider final : public EntityEnemy {
    struct Numbers {
        float time = 3, time1 = 2, movespeed = 0.5f, shielScale = 0.1f;
        FIELDS(time, time1, movespeed, shielScale)
    };
    Params<Numbers> numbers_{*this};

    void OnStart() override {
        Give(*this, {.BuffName = "RiderMoveSpeed", .Value1 = numbers_->movespeed * 100, .Duration = numbers_->time});
    }
    std::vector<BuffInfo> BuffGroup(EntityTower*) override {
        return {{.BuffKind = "RiderReduceSlimeShiel", .BuffTime = numbers_->time1, .BuffValue = -numbers_->shielScale}};
    }
};
REGISTER_FOES(Rider, "TestRider");

class StatusRegeneration final : public StatusBehaviour {
    float period_, cure_;

public:
    StatusRegeneration(float period, float cure) : period_(period), cure_(cure) {}
    void OnActivate() override {
        Status().CureAbilityEffect()->CustomCureValue = cure_;
        Every(period_, [this] {
            CombatEntity* owner = Status().OwnerEntity();
            if (owner && !owner->CheckDead() && !owner->CurrentHealth().IsFull()) Status().AssignEffect(0, *owner);
        });
    }
};

}  // namespace

TEST_CASE("A new enemy storms in by its numbers, and its blows leave a buff") {
    EnemyField field({101});
    EnemyData kind = *GetData<DataEnemy>().GetEnemyData(101);  // its row
    kind.Type = "TestRider";
    const EnemySpawnTimeData spawn(*GetData<DataEnemyLevel>().GetEnemyLevelData(101001));
    const auto come = [&](float x) -> EntityEnemy& {
        return EnemyField::Harden(*field.Wave().CreateEnemy(EnemyElement::Create(spawn, &kind), {x, -5}));
    };
    EntityEnemy& rider = come(5);
    CHECK(rider.MoveSpeed() == doctest::Approx(rider.MoveOldSpeed() * 1.5f));
    field.Run(3.2f);
    CHECK(rider.MoveSpeed() == rider.MoveOldSpeed());

    const auto torn = [&] { return field.Hero().Combat().HaveBuff("RiderReduceSlimeShiel"); };
    CHECK_FALSE(torn());
    come(-1.9f);
    field.Run(1);
    CHECK(torn());
}

TEST_CASE_FIXTURE(Fight, "A new status does its work at its own pace, as long as it lasts") {
    const auto pass = [](float seconds) {
        constexpr float Frame = 0.05f;
        for (float time = 0; time < seconds - 0.001f; time += Frame) MasterEntity::Update(Frame);
    };
    LoadGameTables();
    StatusAbility& status = *hero.AttachStatus(*GetData<DataStatusConfig>().GetData("Regeneration"));
    status.Add<StatusRegeneration>(0.5f, 40.f);
    status.SetOwnerEntity(&hero);
    hero.CurrentHealth().Minus(100);
    pass(1);
    CHECK(HealthOf(hero) == 900);
    status.TryActivateAbility();
    pass(1.05f);
    CHECK(HealthOf(hero) == 980);
    pass(1);
    CHECK(HealthOf(hero) == 1000);

    hero.CurrentHealth().Minus(100);
    status.EndAbility();
    pass(1);
    CHECK(HealthOf(hero) == 900);
}
