// A new kind of enemy and of status, as short as they should be: copies of these are all that most of them take.
#include <doctest/doctest.h>

#include "../StillBattle.h"
#include "../combat/Fight.h"
#include "battle/buffs/StatusAbility.h"
#include "battle/combat/MasterEntity.h"
#include "battle/entities/EntityTargetable.h"
#include "battle/records/EnemyProjectileData.h"
#include "engine/app/Stage.h"
#include "engine/scene/SceneTree.h"

using namespace kelvrax;

namespace {

// In place of the enemies' common base: hits somebody every second, with the buffs that its kind brings along.
class Enemy : public EntityTargetable {
public:
    engine::Ref<CombatEntity> target;

protected:
    virtual std::vector<BuffInfo> BuffGroup(CombatEntity*) { return {}; }
    void OnShow() override {
        EntityTargetable::OnShow();
        Combat().ListenerCondition(ConditionEventType::WhenIntervalTime, 1, [this] { Hit(); });
    }

private:
    void Hit() {
        for (const BuffInfo& buff : BuffGroup(target.Get()))
            target->AddBuff({.BuffName = buff.BuffKind, .Value1 = buff.BuffValue, .Duration = buff.BuffTime},
                            &Combat());
        if (target) Combat().AttackNormal(*target, {});
    }
};

// Storms in, dodges, and tears shields
class Rider final : public Enemy {
    struct Numbers {
        float movespeed = 0, time = 0, time1 = 0, sidestepRate = 0, shielScale = 0;
        FIELDS(movespeed, time, time1, sidestepRate, shielScale)
    } numbers_;
    void SetCombatEntityAttribute() override {
        EntityTargetable::SetCombatEntityAttribute();
        numbers_ = PassiveOr<Numbers>({.movespeed = .3f, .time = 3, .time1 = 2, .sidestepRate = .2f, .shielScale = 10});
        Combat().AddBuff({.BuffName = "RiderMoveSpeed",
                          .Value1 = numbers_.movespeed * 100,
                          .Duration = numbers_.time,
                          .Value2 = numbers_.sidestepRate});
    }
    std::vector<BuffInfo> BuffGroup(CombatEntity* tower) override {
        if (!tower) return {};
        return {{.BuffKind = "RiderReduceSlimeShiel", .BuffTime = numbers_.time1, .BuffValue = -numbers_.shielScale}};
    }
};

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

struct Field : Fight {
    engine::SceneTree tree;
    StillBattle battle;

    Field() {
        LoadGameTables();
        engine::Stage::Entities().SetRoot(tree.World());
    }
    ~Field() { battle.Reset(); }
    Rider& Show(int passiveSkill) {
        EntityDataEnemy data = battle.Guard();
        DREnemyLevel& level = data.EnemyData.Spawn.Level.DrEnemyLevel;
        level.MoveSpeed = 10;
        level.Attack = 5;
        level.PassiveSkillLevelId = passiveSkill;
        return *battle.ShowEntity<Rider>(31304, std::move(data));
    }
    void Pass(float seconds) {
        constexpr float Frame = 0.05f;
        for (float time = 0; time < seconds - 0.001f; time += Frame) {
            tree.Step({Frame, Frame});
            MasterEntity::Update(Frame);
        }
    }
};

}  // namespace

TEST_CASE_FIXTURE(Field, "A new enemy storms in by its numbers, and its hits leave a buff") {
    hero.CurrentShield().SetMaxValue(100);
    Rider& rider = Show(0);
    const auto speed = [&] { return rider.Combat().AttributeValue(AttributeType::MoveSpeed); };
    Pass(0.9f);
    CHECK(speed() == 13);
    CHECK(rider.Combat().AttributeValue(AttributeType::DodgeRate) == doctest::Approx(0.2));

    rider.target = hero;
    Pass(0.2f);
    CHECK(HealthOf(hero) == 995);
    CHECK(hero.CurrentShield().MaxValue() == 90);
    rider.target = nullptr;
    Pass(2.1f);
    CHECK(hero.CurrentShield().MaxValue() == 100);
    CHECK(speed() == 10);

    CHECK(Show(1305001).Combat().GetBuffRemainDuration("RiderMoveSpeed") == 8);  // {"time":8,"time1":2,"number":1}
}

TEST_CASE_FIXTURE(Field, "A new status does its work at its own pace, as long as it lasts") {
    StatusAbility& status = *hero.AttachStatus(*GetData<DataStatusConfig>().GetData("Regeneration"));
    status.Add<StatusRegeneration>(0.5f, 40.f);
    status.SetOwnerEntity(&hero);
    hero.CurrentHealth().Minus(100);
    Pass(1);
    CHECK(HealthOf(hero) == 900);
    status.TryActivateAbility();
    Pass(1.05f);
    CHECK(HealthOf(hero) == 980);
    Pass(1);
    CHECK(HealthOf(hero) == 1000);

    hero.CurrentHealth().Minus(100);
    status.EndAbility();
    Pass(1);
    CHECK(HealthOf(hero) == 900);
}
