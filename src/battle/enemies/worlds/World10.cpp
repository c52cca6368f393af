// Dragon Egg Valley
#include "battle/combat/DamageAction.h"
#include "battle/enemies/Heard.h"
#include "battle/enemies/MultiMode.h"
#include "battle/enemies/WorldBoss.h"
#include "battle/entities/EntityParticle.h"
#include "battle/talents/GameTalentControl.h"

namespace kelvrax {
namespace {

constexpr int Breath = 3085, Crash = 43049;

REGISTER_FOES(EntityEnemy, "EntityDragonGruntEnemy", "EntityDragonShooterEnemy");
REGISTER_FOES(MultiModeInfantry<>, "MMEntityDragonGruntEnemy");
REGISTER_FOES(MultiModeArcher<>, "MMEntityDragonShooterEnemy");

class EntityDragonBloodEnemy final : public EntityEnemy {  // heals all the time, and hurries the more it is hurt
    static constexpr float Calm = 0.1f, Step = 0.1f;       // of its hit points lost
    static constexpr const char* Hurry = "DragonBloodMoveSpeed";
    struct Numbers {
        float HpRegen = 0.01f, maxHP = 0.7f, MoveSpeed = 3;
        FIELDS(HpRegen, maxHP, MoveSpeed)
    };
    Params<Numbers> numbers_{*this};
    float lost_ = 0;  // when it last changed its pace

    void OnStart() override {
        lost_ = 0;
        Give(*this, {.BuffName = "DragonBloodCure", .Value1 = MaxHP() * numbers_->HpRegen, .Interval1 = 1});
    }
    void Damage(EnumAttackEnemy state, float value, const DamageAction* hit) override {
        EntityEnemy::Damage(state, value, hit);
        if (HP() <= 0) return;
        const float lost = (MaxHP() - HP()) / MaxHP();
        if (lost <= Calm) {
            Combat().RemoveBuff(Hurry);
            lost_ = 0;
        } else if (lost - lost_ >= Step) {
            lost_ = lost;
            const float share = lost >= numbers_->maxHP ? 1 : (lost - Calm) / (numbers_->maxHP - Calm);
            Combat().ResetBuffValue({.BuffName = Hurry, .Value1 = numbers_->MoveSpeed * share * 100}, &Combat());
        }
    }
};
REGISTER_FOES(EntityDragonBloodEnemy, "EntityDragonBloodEnemy");

using EntityDragonHunterArrow = ShotOfSpeed<20>;
REGISTER_ITEM(EntityDragonHunterArrow);
class EntityDragonHunterKnightEnemy final : public EntityEnemy {  // its bolts blind and burn
    struct Numbers {
        float HitRateDebuff = 0.1f, damage = 0;
        FIELDS(HitRateDebuff, damage)
    };
    Params<Numbers> numbers_{*this};

    std::vector<BuffInfo> BuffGroup(EntityTower* tower) override {
        return {{.BuffKind = "DragonHunterKnightThunder",
                 .BuffTime = 5,
                 .BuffValue = -numbers_->HitRateDebuff * ShareOf(tower),
                 .BuffValue2 = tower ? tower->MaxHp() * numbers_->damage : 0,
                 .Interval2 = 1}};
    }
};
REGISTER_FOES(EntityDragonHunterKnightEnemy, "EntityDragonHunterKnightEnemy");

class EntityDragonMasterEnemy final : public HeardMaster {  // in place of a shot, its dragon may breathe on all heroes
    struct Numbers {
        float probability = 30, damage = 1, time = 3;
        FIELDS(probability, damage, time)
    };
    Params<Numbers> numbers_{*this};
    Phase breath_{*this};

    bool StandsStill() const override { return breath_.Running() && !IsThrown(); }
    void OnKnockBack(float distance) override {
        if (!breath_.Running()) HeardMaster::OnKnockBack(distance);
    }
    void AttackTower() override {
        if (FacesAlly() || !Chance(numbers_->probability / 100)) return HeardMaster::AttackTower();
        breath_.Begin(numbers_->time);
        Combat().AddActionControl("DragonBreath", ActionControlType::ImmuneControl);
        breath_.AtEnd([this] { Combat().RemoveActionControl("DragonBreath"); });
        EntityDataFollower flames(HarmPoint());
        flames.Offset = {-0.5f, 0.1f};
        breath_.ShowEntity<EntityParticle>(Breath, std::move(flames));
        EachSlime([this](EntityTower& tower) {
            const double damage = Level()
                                      .Talents()
                                      .FindFortressAttribute(
                                          tower, Combat(), {.damage = Attack() * numbers_->damage, .ignoreDodge = true})
                                      .damage;
            Lend(tower, {.BuffName = "DragonBreathDamage",
                         .Value1 = static_cast<float>(damage),
                         .Duration = numbers_->time,
                         .Interval1 = 1});
        });
    }
};
REGISTER_FOES(EntityDragonMasterEnemy, "EntityDragonMasterEnemy");

// Crashes down among the heroes, and heals by its blows. When its time is over, they grow.
class EntityDragonSlayerEnemy final : public WorldBoss<EntityEnemy> {
    static constexpr float Lands = 0.5f;
    struct Numbers {
        float damageincrease = 0.1f, damage = 2, Damage = 0.1f, HPheal = 0.1f, Overtime = 0.5f;
        FIELDS(damageincrease, damage, Damage, HPheal, Overtime)
    };
    Params<Numbers> numbers_{*this};
    bool overtime_ = false;

    Course GetCourse() const override { return {.change = 0, .hurries = true, .explodes = 0}; }
    void OnStart() override {
        WorldBoss::OnStart();
        overtime_ = false;
        EachSlime([this](EntityTower& tower) {
            Give(tower, {.BuffName = "DragonSlayerDragon", .Value1 = -numbers_->damageincrease});
        });
        Lend({.buff = {.BuffName = "DragonSlayerDragonEffect"},
              .give = [](EntityEnemy& enemy) { enemy.Marks().Came("DragonSlayerDragonEffect"); },
              .take = [](EntityEnemy& enemy) { enemy.Marks().Gone("DragonSlayerDragonEffect"); }});
        After(Lands, [this] {
            ShowEntity<EntityParticleAutoHide>(Crash, EntityData(GetNode().WorldPosition()));
            EachSlime([this](EntityTower& tower) {
                Level().Towers().EnemyAttackTargetTower(*this, &tower,
                                                        {.value = Attack() * numbers_->damage, .ignoreDodge = true});
            });
        });
    }
    float FinalDamage(EntityTower* tower) override {
        if (!tower) return Attack();
        return Attack() * (overtime_ ? 1 + numbers_->Overtime : 1) + tower->MaxHp() * numbers_->Damage;
    }
    void OnCauseDamage(CombatAction& action) override {  // also to allies in its way
        WorldBoss::OnCauseDamage(action);
        const auto& hit = static_cast<DamageAction&>(action);
        if (!IsDead() && hit.DamageSource == DamageSource::Attack && hit.DamageValue > 0)
            Combat().AddHP(MaxHP() * numbers_->HPheal);
    }
    void Rage() override {
        overtime_ = true;
        SetSecondRedAni();
    }
};
REGISTER_FOES(EntityDragonSlayerEnemy, "EntityDragonSlayerEnemy");

}  // namespace
}  // namespace kelvrax
