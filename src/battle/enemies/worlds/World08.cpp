// Toadstool Marsh
#include "battle/combat/AttributeComponent.h"
#include "battle/enemies/Leaping.h"
#include "battle/enemies/MultiMode.h"
#include "framework/RandomUtils.h"
#include "framework/events/BattleEvents.h"

namespace kelvrax {
namespace {

constexpr int Bat = 807;

// A second's poison for who loses such a share of its health to it
float PoisonOf(const EntityTower& tower, float share) {
    return tower.MaxHp() * share * tower.Attribute(AttributeType::PoisonDamageRate);
}

class Poison : public Leaping {};
class PoisonShooter : public Poison {  // its shots don't keep it from being sent forward
protected:
    void Strike() override { EntityEnemy::Strike(); }
};
REGISTER_FOES(Poison, "EntityPoisonGruntEnemy");
REGISTER_FOES(PoisonShooter, "EntityPoisonShooterEnemy");
REGISTER_FOES(MultiModeInfantry<Poison>, "MMEntityPoisonGruntEnemy");
REGISTER_FOES(MultiModeArcher<PoisonShooter>, "MMEntityPoisonShooterEnemy");

using EntityPoisonMasterEnemy = SendsForward<Poison, 6>;
REGISTER_FOES(EntityPoisonMasterEnemy, "EntityPoisonMasterEnemy");

class EntityPoisonDoctorEnemy final : public Poison {  // poisons whom it hits, whose wounds heal badly
    static constexpr float Lasts = 5;
    struct Numbers {
        float Poison = 0, GrievousWounds = 0;
        FIELDS(Poison, GrievousWounds)
    };
    Params<Numbers> numbers_{*this};

    std::vector<BuffInfo> BuffGroup(EntityTower* tower) override {
        return {{.BuffKind = "PoisonDoctorCureReduce",
                 .BuffTime = Lasts,
                 .BuffValue = -numbers_->GrievousWounds * ShareOf(tower)},
                {.BuffKind = "PoisonDoctorDamage",
                 .BuffTime = Lasts,
                 .BuffValue = tower ? PoisonOf(*tower, numbers_->Poison) : 0,
                 .Interval1 = 1}};
    }
};
REGISTER_FOES(EntityPoisonDoctorEnemy, "EntityPoisonDoctorEnemy");

class EntityPoisonTransEnemy final : public Poison {  // taunts the heroes; badly hurt, it heals itself once
    static constexpr float Heals = 3;
    struct Numbers {
        float HealFrequency = 0.5f, HealHP = 0.15f;
        FIELDS(HealFrequency, HealHP)
    };
    Params<Numbers> numbers_{*this};
    bool healed_ = false;

    void OnStart() override {
        Poison::OnStart();
        IsFristAttack = true;
        healed_ = false;
    }
    void OnHurt(DamageAction&) override {
        if (healed_ || HP() <= 0 || HP() >= MaxHP() / 2 || numbers_->HealFrequency <= 0) return;
        healed_ = true;
        Give(*this, {.BuffName = "PoisonTransCure",
                     .Value1 = MaxHP() * numbers_->HealHP,
                     .Duration = Heals,
                     .Interval1 = numbers_->HealFrequency});
    }
};
REGISTER_FOES(EntityPoisonTransEnemy, "EntityPoisonTransEnemy");

// As long as it lives, all heroes are poisoned and weak. From time to time it lets six bats out.
class EntityPoisonDukeEnemy final : public Poison {
    static constexpr float FieldEdge = 4.6f, Calls = 2;
    static constexpr int Bats = 6;
    struct Numbers {
        float Hypertoxicity = 0.12f, ATKDown = 0.05f, BatTime = 10;
        FIELDS(Hypertoxicity, ATKDown, BatTime)
    };
    Params<Numbers> numbers_{*this};

    void OnStart() override {
        Poison::OnStart();
        Level().Tell(GameChangeWeatherEventArgs{true});
        AtEnd([this] { Level().Tell(GameChangeWeatherEventArgs{false}); });
        EachSlime([this](EntityTower& tower) {
            Give(tower,
                 {.BuffName = "PoisonDukeDamage", .Value1 = PoisonOf(tower, numbers_->Hypertoxicity), .Interval1 = 1});
            Give(tower, {.BuffName = "PoisonAttackReduce", .Value1 = numbers_->ATKDown * -100 * ShareOf(&tower)});
        });
        WheneverReady(0, numbers_->BatTime + Calls, [this] {  // also while it is held
            if (GetNode().WorldPosition().x >= FieldEdge) return false;
            Cast("attack2", Calls);
            StrikeAtOnce();
            for (int i = 1; i <= Bats; ++i) After(Calls * i / Bats, [this] { CallBat(); });
            return true;
        });
    }
    void CallBat() {
        const engine::Vec3 here = GetNode().WorldPosition();
        const float up = RandomUtils::Range(0.f, 2.f);
        Summon(Bat, 1, [&](int) { return here + engine::Vec3{-1.81f, up - 1.6f}; });
    }
};
REGISTER_FOES(EntityPoisonDukeEnemy, "EntityPoisonDukeEnemy", "MMHellEntityPoisonDukeEnemy");

class EntityPoisonBatEnemy final : public Poison {  // what it bites out of the heroes heals the duke
    static constexpr float Appears = 0.6f, Flies = 15;
    struct Numbers {
        float BatHP = 1, BatATK = 1, BatHeal = 0;
        FIELDS(BatHP, BatATK, BatHeal)
    };
    Params<Numbers> numbers_{*this};
    bool appearing_ = false;

    float MoveSpeed() const override { return Flies; }  // whatever slows others
    bool CanDropItem() const override { return false; }
    bool CanAttacked() const override { return !appearing_ && Poison::CanAttacked(); }
    void OnStart() override {
        Poison::OnStart();
        isSummon = Combat().IsSummon = true;
        AttackRange = 2;
        appearing_ = true;
        Cast("chuxian", Appears);
        After(Appears, [this] { appearing_ = false; });
        if (!numbers_) return;
        TakeAfterParent(numbers_->BatHP, numbers_->BatATK);
        Combat().Attributes()->AttackSpeed().SetBase(1);
        Combat().Attributes()->SuckBlood().SetBase(numbers_->BatHeal / 100);
        if (ParentEntityEnemy && ParentEntityEnemy->HasCombat()) Combat().SetBloodOwner(&ParentEntityEnemy->Combat());
    }
    void OnExecute(float) override {
        if (ParentEntityEnemy && ParentEntityEnemy->IsDead()) Combat().SetBloodOwner(nullptr);
    }
};
REGISTER_FOES(EntityPoisonBatEnemy, "EntityPoisonBatEnemy");

}  // namespace
}  // namespace kelvrax
