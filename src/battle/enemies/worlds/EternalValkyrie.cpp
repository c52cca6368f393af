// The boss of the Eternal Garden strikes the whole team as it comes, and sends copies of itself when it is furious. It
// and they parry some hits: who is parried is struck in return, and weaker for a while.
#include "battle/controls/BattleAreaControl.h"
#include "battle/enemies/Riposte.h"
#include "battle/enemies/SureHit.h"
#include "battle/enemies/WorldBoss.h"
#include "battle/shown/EntityEnemyHurt.h"
#include "data/EnumEntity.h"
#include "framework/RandomUtils.h"

namespace kelvrax {
namespace {

// A boss and its copies share one way of parrying: a rate that turns damage to zero, and a blow
// back at the one whose hit was parried. The boss can parry from its entrance on, the copies from
// their start. Its second phase brings copies at once and again at a steady interval, but just
// enough to have two of its own. The flag furious_, set by Rage, is read at each blow of the boss
// and makes it impossible to dodge.
constexpr int Clone = 1507;

// Boss and copy read the same set of numbers. The copy alone uses hpScale and atkscale.
struct ValkyrieNumbers {
    float atkspeed = 0.3f, criticalmultiplier = 0.3f, atk = 3, rate = 0.1f, healRate = 0.1f, time1 = 3,
          atkreduce = 0.2f, HpRegen = 0.2f, hpScale = 0.4f, atkscale = 0.4f, time2 = 10, atkAdd = 0.5f,
          atkspeed2 = 0.5f;
    FIELDS(atkspeed, criticalmultiplier, atk, rate, healRate, time1, atkreduce, HpRegen, hpScale, atkscale, time2,
           atkAdd, atkspeed2)
};

class Valkyrie : public EntityEnemy {
protected:
    Params<ValkyrieNumbers> numbers_{*this};

    // Until this is called the rate isn't set here, so the boss calls it in Enter and the copy in
    // OnStart.
    void Parry() { Combat().forceDamageZeroRate = numbers_->rate; }
    void BeforeHurt(DamageAction& hit) override {
        // Other kinds of damage bring no answer even when they are parried, and the dead don't
        // strike back.
        if (IsParried(hit) && hit.HurtType == EnumAttackEnemy::ATTACK && !IsDead())
            StrikeBack(*this, hit, {numbers_->healRate, numbers_->time1, numbers_->atkreduce, numbers_->HpRegen});
    }
};

class EntityEternalValkyrieEnemy final : public WorldBoss<Valkyrie> {
    static constexpr int Clones = 2;
    bool furious_ = false;

    Course GetCourse() const override { return {.entrance = 2.3f, .hurries = true, .explodes = 0}; }
    void OnStart() override {
        WorldBoss::OnStart();
        furious_ = false;
        ResistAll();
        // The two values have different scales: the speed is passed as 30, the critical multiplier
        // stays a fraction, 0.3.
        Lend({.buff = {.BuffName = "ValkyrieAttackSpeed",
                       .Value1 = numbers_->atkspeed * 100,
                       .Value2 = numbers_->criticalmultiplier}});
    }
    void Enter() override {
        Parry();
        // Three times the attack by default, for each tower that EachSlime visits.
        EachSlime([this](EntityTower& tower) { HitSurely(*this, tower, Attack() * numbers_->atk); });
    }
    // The base strikes back first. Then a hurt of 0 is shown at the health bar, so that the player
    // sees that the hit came to nothing; without a bar nothing is shown.
    void BeforeHurt(DamageAction& hit) override {
        Valkyrie::BeforeHurt(hit);
        if (!IsParried(hit) || hit.HurtType != EnumAttackEnemy::ATTACK) return;
        if (auto* bar = Find<engine::Node>("HealthBar"))
            Level().ShowDamageEntity<EntityEnemyHurt>(EnumEntity::Damage,
                                                      EntityHurtData(0, EnumAttackEnemy::ATTACK, this, *bar));
    }
    void SecondPhase() override {
        CreateCloneEnemy();
        Every(numbers_->time2, [this] { CreateCloneEnemy(); });
    }
    void CreateCloneEnemy() {
        constexpr float Around = 2;
        // Copies of another boss don't count towards this one's two.
        const auto own = [this](EntityEnemy& other) {
            return other.EnemyId() == Clone && other.ParentEntityEnemy.Get() == this;
        };
        const engine::Vec3 here = GetNode().WorldPosition();
        const auto [low, high] = Level().Area().GetEnemyAreaY();
        // At most 2 up or down from the boss, and inside the enemy area: at y = 3 in an area from
        // 2 to 6 the copies come between 2 and 5.
        const float from = std::max(here.y - Around, low), to = std::min(here.y + Around, high);
        // Fills up instead of adding two more: with one copy left, one comes. The cast keeps the
        // subtraction signed; without it, more than two copies would wrap round to a huge number.
        Summon(Clone, Clones - static_cast<int>(Enemies(own).size()), [&](int) {
            return engine::Vec3{here.x, RandomUtils::Range(from, to)};
        });
    }
    void Rage() override {
        furious_ = true;
        Give(
            *this,
            {.BuffName = "ValkyrieThridAttack", .Value1 = numbers_->atkAdd * 100, .Value2 = numbers_->atkspeed2 * 100});
    }
    void OnBlow(EnemyHit& hit) override { hit.ignoreDodge = furious_; }
};
REGISTER_FOES(EntityEternalValkyrieEnemy, "EntityEternalValkyrieEnemy");

class EntityEternalValkyrieCloneEnemy final : public Valkyrie {
    bool CanDropItem() const override { return false; }
    void OnStart() override {
        // The scales are 0.4 for health and 0.4 for attack by default.
        TakeAfterParent(numbers_->hpScale, numbers_->atkscale);
        Combat().AddActionControl("Clone", ActionControlType::ImmuneControl | ActionControlType::ImmuneWorld2 |
                                               ActionControlType::ImmuneAllEffect);
        Parry();
    }
};
REGISTER_FOES(EntityEternalValkyrieCloneEnemy, "EntityEternalValkyrieCloneEnemy");

}  // namespace
}  // namespace kelvrax
