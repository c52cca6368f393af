// Snake Jungle
#include "battle/combat/AttributeComponent.h"
#include "battle/combat/CombatContext.h"
#include "battle/combat/DamageAction.h"
#include "battle/controls/BattleAreaControl.h"
#include "battle/enemies/Heard.h"
#include "battle/enemies/MultiMode.h"
#include "battle/enemies/WorldBoss.h"
#include "battle/entities/EntityParticle.h"
#include "framework/RandomUtils.h"

namespace kelvrax {
namespace {

constexpr int CopyOf = 10, MeleeSnake = 1207, FarSnake = 1208, Hydra = 1209, HydraHeavy = 1210, Burst = 43049;
constexpr float Appears = 1.533f;

// Any snake may be the copy of another, for a few seconds: it fights, but nobody can hurt it.
class Snake : public EntityEnemy {
public:
    bool IsCopy() const { return Element().IsClone; }
    bool HasCopy() const { return static_cast<bool>(copy_); }
    void Copy(float attack, float seconds) {
        EnemyElement copy =
            EnemyElement::Create(Element().Spawn, GetData<DataEnemy>().GetEnemyData(EnemyId() + CopyOf));
        if (!copy.Enemy || !Wave()) return;
        copy.IsClone = copy.IsHideDropCoin = true;
        copy.AtkPer = attack;
        copy.Duration = seconds;
        copy_ = Wave()->CreateSpecialEnemy(std::move(copy), PlaceBeside(), *this);
    }

    bool CanAttacked() const override { return !IsCopy() && EntityEnemy::CanAttacked(); }
    bool CanDropItem() const override { return !Element().IsHideDropCoin; }

protected:
    void OnStart() override {
        copy_.Reset();
        if (auto* bar = Find<engine::Node>("HealthBar")) bar->SetActive(!IsCopy());
        if (!IsCopy()) return;
        PassSkills();
        Combat().IsSpecialMonster = true;
        Combat().Attributes()->Attack().SetBase(Element().Spawn.Level.DrEnemyLevel.Attack * Element().AtkPer);
        Marks().Came("SnakeCopy");
        After(Element().Duration, [this] { Fade(); });
    }

    void PassSkills() { CombatContext::RemoveObject2CombatEntity(GetNode()); }  // they don't find it

private:
    engine::Vec3 PlaceBeside() const {
        const auto [low, high] = Level().Area().GetEnemyAreaY();
        const engine::Vec3 here = GetNode().WorldPosition();
        const EntityPlayer* wall = Level().Towers().entityPlayer();
        const float least = wall ? wall->GetWallPointX() + AttackRange / TowerControl::YardsMultiple : here.x;
        const float x = RandomUtils::Range(here.x - 1, here.x + 1), y = RandomUtils::Range(here.y - 1, here.y + 1);
        return {std::max(x, least), std::clamp(y, low, high)};
    }
    engine::Ref<EntityEnemy> copy_;
};
using SnakeCaster = Heard<EnumSound::tf_Master, Snake>;
REGISTER_FOES(Snake, "EntitySnakeInfantryEnemy", "EntitySnakeArcherEnemy");
REGISTER_FOES(MultiModeInfantry<Snake>, "MMEntitySnakeInfantryEnemy");
REGISTER_FOES(MultiModeArcher<Snake>, "MMEntitySnakeArcherEnemy");

class EntitySnakeMasterEnemy final : public SnakeCaster {  // copies others
    static constexpr float Casts = 0.6f;
    struct Numbers {
        float Atk = 0, Cd = 0, Duration = 0;
        FIELDS(Atk, Cd, Duration)
    };
    Params<Numbers> numbers_{*this};

    void OnStart() override {
        SnakeCaster::OnStart();
        if (IsCopy() || numbers_->Cd <= 0) return;
        After(0, [this] { CopyOne(); });
        Every(numbers_->Cd, [this] { CopyOne(); });
    }
    void CopyOne() {
        const auto drawn = Some(1, [](EntityEnemy& other) {
            const auto* snake = dynamic_cast<Snake*>(&other);
            return !other.isSummon && !other.IsBoss() && !(snake && snake->HasCopy());
        });
        auto* snake = drawn.empty() ? nullptr : dynamic_cast<Snake*>(drawn.front());
        if (!snake) return;
        Cast("fuhuo", Casts);
        snake->Copy(numbers_->Atk, numbers_->Duration);
    }
};
REGISTER_FOES(EntitySnakeMasterEnemy, "EntitySnakeMasterEnemy");

class EntitySnakeMageEliteEnemy final : public SnakeCaster {  // in place of a shot, it may call a snake
    static constexpr float BeforeWall = 0.5f;
    struct Numbers {
        float Probability = 0;
        int SummonNum = 0;
        FIELDS(Probability, SummonNum)
    };
    Params<Numbers> numbers_{*this};

    void Strike() override {
        const auto mine = Enemies([this](EntityEnemy& other) { return other.ParentEntityEnemy.Get() == this; });
        if (IsCopy() || static_cast<int>(mine.size()) >= numbers_->SummonNum || !Chance(numbers_->Probability / 100))
            return SnakeCaster::Strike();
        Cast("shifa", Appears);
        const bool melee = Chance(0.5f);
        engine::Vec3 place = GetNode().WorldPosition() - engine::Vec3{melee ? 3.032f : 2.588f, 0.1f};
        if (const EntityPlayer* wall = Level().Towers().entityPlayer())
            place.x = std::max(place.x, wall->GetWallPointX() + BeforeWall);
        Summon(melee ? MeleeSnake : FarSnake, 1, [&](int) { return place; });
    }
};
REGISTER_FOES(EntitySnakeMageEliteEnemy, "EntitySnakeMageEliteEnemy");

// Called by the mage; they need a moment until they can fight.
template <class Family>
class SnakeSummon : public Family {
protected:
    void Begin(float health, float attack, float range, float attackSpeed) {
        Family::OnStart();
        this->PassSkills();
        this->isSummon = this->Combat().IsSummon = true;
        this->TakeAfterParent(health, attack);
        this->AttackRange = range;
        this->Combat().Attributes()->AttackSpeed().SetBase(attackSpeed);
        this->AddStateCantBulletAttack(Appears, "");
        this->Cast("chuxian", Appears);
    }
};

class EntitySnakeSummonMeleeEnemy final : public SnakeSummon<Snake> {
    struct Numbers {
        float MeleeHp = 1, MeleeAtk = 1;
        FIELDS(MeleeHp, MeleeAtk)
    };
    Params<Numbers> numbers_{*this};

    void OnStart() override { Begin(numbers_->MeleeHp, numbers_->MeleeAtk, 4, 1); }
};
REGISTER_FOES(EntitySnakeSummonMeleeEnemy, "EntitySnakeSummonMeleeEnemy");

class EntitySnakeSummonRemoteEnemy final : public SnakeSummon<SnakeCaster> {  // poisons
    struct Numbers {
        float RemoteHp = 1, RemoteAtk = 1, Damage = 0;
        FIELDS(RemoteHp, RemoteAtk, Damage)
    };
    Params<Numbers> numbers_{*this};

    void OnStart() override { Begin(numbers_->RemoteHp, numbers_->RemoteAtk, 26, 2); }
    std::vector<BuffInfo> BuffGroup(EntityTower* tower) override {
        return {{.BuffKind = "PoisonDoctorDamage",
                 .BuffTime = 5,
                 .BuffValue = tower ? tower->MaxHp() * numbers_->Damage : 0,
                 .Interval1 = 1}};
    }
};
REGISTER_FOES(EntitySnakeSummonRemoteEnemy, "EntitySnakeSummonRemoteEnemy");

class EntitySnakeWarriorEliteEnemy final : public Snake {  // dodges, strikes fast, and runs once it is wounded
    struct Numbers {
        float DodgeAdd = 0, AtkSpeedAdd = 0, MinHp = 0, MoveSpeedAdd = 0;
        FIELDS(DodgeAdd, AtkSpeedAdd, MinHp, MoveSpeedAdd)
    };
    Params<Numbers> numbers_{*this};
    bool runs_ = false;

    void Grow(AttributeType which, ModifierType how, float by, const char* mark) {
        Raise(*this, which, how, std::make_shared<FloatModifier>(by));
        Marks().Came(mark);
    }
    void OnStart() override {
        Snake::OnStart();
        runs_ = IsCopy();
        if (runs_) return;
        Grow(AttributeType::DodgeRate, ModifierType::FinalAdd, numbers_->DodgeAdd, "SnakeWarriorDodge");
        Grow(AttributeType::AttackSpeed, ModifierType::FinalPctAdd, numbers_->AtkSpeedAdd * 100, "SnakeWarriorDodge");
    }
    void OnHurt(DamageAction&) override {
        if (runs_ || IsDead() || HP() >= MaxHP() * numbers_->MinHp) return;
        runs_ = true;
        Grow(AttributeType::MoveSpeed, ModifierType::FinalPctAdd, numbers_->MoveSpeedAdd * 100,
             "SnakeWarriorMoveSpeed");
    }
};
REGISTER_FOES(EntitySnakeWarriorEliteEnemy, "EntitySnakeWarriorEliteEnemy");

// Comes with a burst, curses all heroes, and calls a hydra when half of its health is gone.
class EntitySnakeGodEnemy final : public WorldBoss<Snake> {
    static constexpr float Bursts = 0.35f;
    struct Numbers {
        float HitRateReduce = 0, AtkReduce = 0, AtkSpeedAdd = 0, DodgeAdd = 0, DamageAtkPer = 0, Interval = 0,
              DamageHpPer = 0, CureReduce = 0, BattleAtkAdd = 0, BattleAtkSpeedAdd = 0;
        FIELDS(HitRateReduce, AtkReduce, AtkSpeedAdd, DodgeAdd, DamageAtkPer, Interval, DamageHpPer, CureReduce,
               BattleAtkAdd, BattleAtkSpeedAdd)
    };
    Params<Numbers> numbers_{*this};

    bool CanConnectAlliance() const override { return false; }
    Course GetCourse() const override { return {.entrance = 1.733f, .change = 1.5f, .explodes = 0}; }
    void OnStart() override {
        WorldBoss::OnStart();
        SetWalkClip("daiji");
        SetStrikeClip(InTurn);
        Lend({.buff = {
                  .BuffName = "SnakeGodAtkSpeedAdd", .Value1 = numbers_->AtkSpeedAdd, .Value2 = numbers_->DodgeAdd}});
        if (!numbers_) return;
        EachSlime([this](EntityTower& tower) {
            Give(tower, {.BuffName = "SnakeGodHitRateReduce",
                         .Value1 = -numbers_->HitRateReduce,
                         .Value2 = -numbers_->AtkReduce});
        });
        After(Bursts, [this] {
            ShowEntity<EntityParticleAutoHide>(Burst, EntityData(GetNode().WorldPosition()));
            EachSlime([this](EntityTower& tower) { Hit(tower, Attack() * numbers_->DamageAtkPer); });
        });
    }
    std::vector<BuffInfo> BuffGroup(EntityTower* tower) override {
        if (!tower) return {};
        return {{.BuffKind = "SnakeGodCureReduce",
                 .BuffTime = 2,
                 .BuffValue = -numbers_->CureReduce * ShareOf(tower),
                 .CustomStackCount = 5,
                 .BuffValue2 = tower->MaxHp() * numbers_->DamageHpPer,
                 .Interval2 = numbers_->Interval}};
    }
    void SecondPhase() override {
        if (Wave())
            Wave()->CreateSpecialEnemy(EnemyElement::Create(Element().Spawn, GetData<DataEnemy>().GetEnemyData(Hydra)),
                                       GetNode().WorldPosition() + engine::Vec3{4, 0}, *this);
    }
    void Rage() override {
        SetSecondRedAni();
        Give(*this, {.BuffName = "BackwaterBattleAttack",
                     .Value1 = numbers_->BattleAtkSpeedAdd * 100,
                     .Value2 = numbers_->BattleAtkAdd * 100});
    }
};
REGISTER_FOES(EntitySnakeGodEnemy, "EntitySnakeGodEnemy");

class EntitySnakeSummonHydraEnemy final : public SnakeCaster {  // stuns with one head, and strikes hard with the other
    struct Numbers {
        float AtkPer = 1, Probability1 = 0, Time1 = 0, Probability2 = 0, DamageHpPer2 = 0;
        FIELDS(AtkPer, Probability1, Time1, Probability2, DamageHpPer2)
    };
    Params<Numbers> numbers_{*this};

    bool CanAttacked() const override { return false; }
    bool CanConnectAlliance() const override { return false; }
    bool CanDropItem() const override { return false; }
    void OnStart() override {
        PassSkills();
        isSummon = Combat().IsSummon = Combat().IsSpecialMonster = true;
        TakeAfterParent(1, numbers_->AtkPer);
        AttackRange = 32;
        Combat().Attributes()->AttackSpeed().SetBase(2);
        Cast("chuxian", 1.667f);
    }
    void OnExecute(float) override {
        if (!ParentEntityEnemy || ParentEntityEnemy->IsDead()) Fade();
    }
    void AttackTower() override {
        EntityTower* tower = AttackedTower();
        if (tower) Chance(0.5f) ? ShootToStun(*tower) : ShootHard(*tower);
    }
    void ShootToStun(EntityTower& tower) {
        EnemyHit hit{.value = Attack()};
        if (Chance(numbers_->Probability1 / 100))
            hit.buffs.push_back({.BuffKind = "Vertigo", .BuffTime = numbers_->Time1});
        EntityEnemyShot::Shoot(*this, tower, std::move(hit));
    }
    void ShootHard(EntityTower& tower) {
        const float more = Chance(numbers_->Probability2 / 100) ? tower.MaxHp() * numbers_->DamageHpPer2 : 0;
        const EnemyData* look = GetData<DataEnemy>().GetEnemyData(HydraHeavy);
        EntityEnemyShot::Shoot(*this, tower, {.value = Attack() + more},
                               {.entity = look ? look->ProjectileEntityId : 0});
    }
};
REGISTER_FOES(EntitySnakeSummonHydraEnemy, "EntitySnakeSummonHydraEnemy");

}  // namespace
}  // namespace kelvrax
