// Some of its strikes cut deep, and the wounds heal badly. Now and then it sends a volley of swords at one hero.
#include "battle/raid/EntityRaidBossBase.h"

namespace kelvrax {
namespace {

// Rolls in Strike whether a blow cuts deep and keeps the answer in cutsDeep_, from which the clip,
// the sound, the damage and the wounds all follow. Beside that a timed skill sends a volley of
// swords at a single hero, whose length is worked out from their number and the attack speed at
// the start of the fight.
class EntityRaidBoss5 final : public EntityRaidBossBase {
    static constexpr float SwordTime = 1.4f;  // at an attack speed of 1
    struct Numbers {
        float probability = 0, atkDamageRate = 0, bleedDamageTime = 0, bleedDamageRate = 0, bleedCureReduceRate = 0;
        float cd = 0, atkRate = 0, damageIncreas = 0;  // of the swords
        int num = 0;
        FIELDS(probability, atkDamageRate, bleedDamageTime, bleedDamageRate, bleedCureReduceRate, cd, atkRate,
               damageIncreas, num)
    };
    Params<Numbers> numbers_{*this};
    RaidSkill swords_{*this};
    bool cutsDeep_ = false;

    void Fight() override {
        cutsDeep_ = false;
        // With no pause or no sword the skill is never begun, and the boss just strikes.
        if (numbers_->cd <= 0 || numbers_->num < 1) return;
        const float pace = SwordTime / AttackSpeed();
        swords_.Begin({.first = numbers_->cd,
                       .pause = numbers_->cd,
                       .lasts = pace * static_cast<float>(numbers_->num),
                       .clip = "attack_erjieduan"},
                      [this, pace](Phase& volley) { SendVolley(volley, pace); });
    }
    void SendVolley(Phase& volley, float pace) {
        constexpr float Swings = 0.35f;  // of that time
        const engine::Ref<EntityTower> target(AttackedTower());
        for (int i = 0; i < numbers_->num; ++i) {
            const float begins = pace * static_cast<float>(i);
            volley.After(begins, [this] { Play("attack_erjieduan"); });
            // Each sword leaves at 35 percent of its swing. With 3 swords at an attack speed of 1
            // the swings begin at 0, 1.4 and 2.8 seconds, the swords leave at 0.49, 1.89 and 3.29,
            // and the phase lasts 4.2. If the hero falls, the swings go on but no more swords
            // leave.
            volley.After(begins + pace * Swings, [this, target] {
                if (target && target->Stands()) SendSword(*target);
            });
        }
    }
    void SendSword(EntityTower& tower) {
        constexpr float Flies = 0.4f;
        PlaySound(EnumSound::tf_Boss5skill2);
        // Adds damageIncreas once more to what Grown gives. This is fixed as the sword leaves,
        // while the attack is read when it arrives.
        const float grown = swords_.Grown(numbers_->damageIncreas) + numbers_->damageIncreas;
        DoMoveEntity(EnumEntity::GuildRaidWorld5Jqfb, GetFirePointPos(), tower, Flies, [this, grown](EntityTower& hit) {
            See(EnumEntity::EnemyHit, hit.HitPoint().WorldPosition());
            Hit(hit, Attack() * (1 + numbers_->atkRate) * grown);
        });
    }

    void Strike() override {
        // Must be settled before the base strike, since everything that follows from the blow
        // reads it.
        cutsDeep_ = Chance(numbers_->probability);
        SetStrikeClip(cutsDeep_);
        EntityRaidBossBase::Strike();
    }
    EnumSound StrikeSound() const override {
        return cutsDeep_ ? EnumSound::tf_Boss5skill1 : EntityRaidBossBase::StrikeSound();
    }
    // With an atkDamageRate of 0.5, a deep cut does 1.5 times the attack.
    float FinalDamage(EntityTower*) override { return Attack() * (cutsDeep_ ? 1 + numbers_->atkDamageRate : 1); }
    std::vector<BuffInfo> BuffGroup(EntityTower* tower) override {
        // A wound without a duration is no wound, so neither of the two buffs is given then.
        if (!cutsDeep_ || numbers_->bleedDamageTime <= 0) return {};
        return {{.BuffKind = "RaidBoss5BleedCureReduce",
                 .BuffTime = numbers_->bleedDamageTime,
                 .BuffValue = -numbers_->bleedCureReduceRate},
                {.BuffKind = "RaidBoss5BleedReduceSlimeHp",
                 .BuffTime = numbers_->bleedDamageTime,
                 .BuffValue = tower->MaxHp() * numbers_->bleedDamageRate,
                 .Interval1 = 1}};
    }
};
REGISTER_FOES(EntityRaidBoss5, "EntityRaidBoss5");

}  // namespace
}  // namespace kelvrax
