// The last one weakens the whole team from the start: no critical hits, few cures, thin shields. Hurt, it ignores some
// hits and grows furious over them; badly hurt, it strikes around itself.
#include "battle/combat/DamageAction.h"
#include "battle/raid/EntityRaidBossBase.h"
#include "battle/shown/EntityBossEnemyHurt.h"

namespace kelvrax {
namespace {

class EntityRaidFinalBoss1 final : public EntityRaidBossBase {
    struct Numbers {
        float damageByHp1 = 0, atkReduce = 0, maxLayer1 = 0;                                  // of its curse
        float probability = 0, duration = 0, atkAdd = 0, criticalRateAdd = 0, maxLayer2 = 0;  // of its fury
        float damageByHp2 = 0, damageIncreas = 0;                                             // of its strikes
        float cureReduce = 0, shieldReduce = 0;
        FIELDS(damageByHp1, atkReduce, maxLayer1, probability, duration, atkAdd, criticalRateAdd, maxLayer2,
               damageByHp2, damageIncreas, cureReduce, shieldReduce)
    };
    Params<Numbers> numbers_{*this};
    RaidSkill strikes_{*this};

    EnumSound StrikeSound() const override { return EnumSound::tf_finalbossattack; }

    void Fight() override {
        constexpr float Pace = 0.2f;
        constexpr int Strikes = 5;
        See(EnumEntity::GuildRaidFinalBoss1WJLY, GetNode().WorldPosition());
        EachSlime([this](EntityTower& tower) { Curse(tower); });
        // One layer a second: with a maxLayer1 of 3 they come at 1, 2 and 3 seconds. Each goes to
        // the slimes that EachSlime finds at that moment.
        for (int i = 1; i <= static_cast<int>(numbers_->maxLayer1); ++i)
            After(static_cast<float>(i), [this] { EachSlime([this](EntityTower& tower) { Weaken(tower); }); });
        // From here on hits may arrive with IsForceDamageZero set, and BeforeHurt answers those
        // with fury.
        WhenBelow(0.75f, [this] {
            Combat().forceDamageZeroRate = numbers_->probability;
            Marks().Came("RaidFinalBoss1Parries");
        });
        // Five steps of 0.2 make a cast of 1 second; RaidSkill keeps its phase open slightly
        // longer, so that the fifth strike still falls. The default first applies: the first cast
        // comes 10 seconds after half health is reached, or later if the boss is busy.
        strikes_.Begin({.below = 0.5f, .lasts = Pace * Strikes, .clip = "attack"},
                       [this](Phase& strikes) { strikes.Every(Pace, [this] { StrikeAround(); }); });
    }

    void Curse(EntityTower& tower) {
        Give(tower,
             {.BuffName = "RaidFinalBoss1Damage", .Value1 = tower.MaxHp() * numbers_->damageByHp1, .Interval1 = 1});
        // The units differ: this buff takes the share itself, the shield buff takes percent. A
        // rate of 0.3 becomes -0.3 here and -30 below.
        Give(tower, {.BuffName = "RaidFinalBoss1ReduceCure", .Value1 = -numbers_->cureReduce});
        Give(tower, {.BuffName = "RaidFinalBoss1ReduceShield", .Value1 = numbers_->shieldReduce * -100});
        // So far below zero that no usual bonus lifts the critical chance above it again.
        constexpr float Never = -999;
        Raise(tower, AttributeType::CriticalChance, ModifierType::FinalAdd, std::make_shared<FloatModifier>(Never));
    }
    void Weaken(EntityTower& tower) {
        // The stack limit equals the number of layers that Fight sends, so there is room for each.
        Give(tower, {.BuffName = "RaidFinalBoss1ReduceAtk",
                     .Value1 = numbers_->atkReduce * -100 * ShareOf(&tower),
                     .CustomStackCount = static_cast<int>(numbers_->maxLayer1)});
    }

    void BeforeHurt(DamageAction& hit) override {
        // Only a plain attack that was forced to zero feeds the fury; a critical hit doesn't, nor
        // does one on a dead boss.
        if (!hit.IsForceDamageZero || hit.HurtType != EnumAttackEnemy::ATTACK || IsDead()) return;
        const int most = static_cast<int>(numbers_->maxLayer2);
        Give(*this, {.BuffName = "RaidFinalBoss1AddAtk",
                     .Value1 = numbers_->atkAdd * 100,
                     .Duration = numbers_->duration,
                     .CustomStackCount = most});
        Give(*this, {.BuffName = "RaidFinalBoss1AddCriticalChance",
                     .Value1 = numbers_->criticalRateAdd,
                     .Duration = numbers_->duration,
                     .CustomStackCount = most});
        auto* bar = Find<engine::Node>("HealthBar");
        // Without a health bar only the shown zero is missing; the fury has been given already.
        if (!bar) return;
        EntityHurtData nothing(0, EnumAttackEnemy::ATTACK, this, *bar);
        nothing.IsForceDamageZero = true;
        Level().ShowDamageEntity<EntityRaidBossEnemyHurt>(EnumEntity::RaidBossjured, std::move(nothing));
    }

    void StrikeAround() {
        PlaySound(EnumSound::tf_finalbossskill);
        Play("attack");
        // Measured by the target's health, not by Attack(). With a damageByHp2 of 0.1 and a
        // damageIncreas of 0.5, each strike of the third cast takes 0.1 * (1 + 0.5 * 2) = 0.2 of
        // it.
        if (EntityTower* tower = AttackedTower())
            Hit(*tower, tower->MaxHp() * numbers_->damageByHp2 * strikes_.Grown(numbers_->damageIncreas));
    }
};
REGISTER_FOES(EntityRaidFinalBoss1, "EntityRaidFinalBoss1");

}  // namespace
}  // namespace kelvrax
