// Its shots burn or blind, and may weaken as well. Badly hurt, it also fires salvos, and overloads its gun now and
// then: for a while it shoots much faster, then it has to cool down.
#include "battle/raid/EntityRaidBossBase.h"
#include "battle/shots/EntityEnemyShot.h"

namespace kelvrax {
namespace {

// Three kinds of fire share one boss. Land replaces the base blow with a shot that carries its
// buffs along, salvo_ drops shells straight on heroes, and overload_ swings the boss's own attack
// and speed up and then down. Overload and cooling are one chain of delayed steps on a single
// phase, and they meet Land through the boss's buffs and the strike clip. Fight arms both skills
// for the lower half of its health.
class EntityRaidBoss14 final : public EntityRaidBossBase {
    static constexpr int Shell = 34219;
    static inline const ShotLook Gas{
        .entity = 4043, .type = "EntityEnemyWarMissile", .hitEffect = 4040, .scale = 1.4f, .speed = 20},
        Flames{.entity = 4039, .type = "EntityEnemyWarMissile", .hitEffect = 4040, .scale = 1.4f, .speed = 20};
    struct Numbers {
        float bleedingLostHp = 0, time1 = 0, HitRateDebuff = 0, time2 = 0;    // of its shots
        float probability = 0, time3 = 0, atkreduce = 0, bloodreduce = 0;     // what they may bring along
        float atkRate = 0, damageRate = 0;                                    // of its salvos
        float time4 = 0, time5 = 0, atkadd = 0, atkspeedadd = 0;              // of the overload: how often, how long
        float time6 = 0, atkreduce1 = 0, atkspeedreduce1 = 0, damageadd = 0;  // while it cools down
        FIELDS(bleedingLostHp, time1, HitRateDebuff, time2, probability, time3, atkreduce, bloodreduce, atkRate,
               damageRate, time4, time5, atkadd, atkspeedadd, time6, atkreduce1, atkspeedreduce1, damageadd)
    };
    Params<Numbers> numbers_{*this};
    RaidSkill salvo_{*this}, overload_{*this};

    EnumSound StrikeSound() const override { return EnumSound::tf_Master; }

    void Fight() override {
        // A life can end while the gun cools with clip 1 set, so each new one starts from clip 0,
        // even when there are no numbers.
        SetStrikeClip(0);
        if (!numbers_) return;
        salvo_.Begin({.below = 0.5f}, [this](Phase& salvo) {
            // Each of the four shells picks its hero when it drops, so a salvo goes on if the
            // first one has fallen.
            for (const float at : {0.9f, 1.1f, 1.3f, 1.5f}) salvo.After(at, [this] { DropShell(); });
        });
        overload_.Begin({.below = 0.5f, .first = numbers_->time4, .pause = numbers_->time4},
                        [this](Phase& overload) { Overload(overload); });
    }
    void DropShell() {
        EntityTower* tower = AttackedTower();
        if (!tower) return;
        PlaySound(EnumSound::tf_eff_explosionshroom);
        See(Shell, tower->GetNode().WorldPosition());
        // Attack is read for each shell, so one that falls during an overload gains from it.
        Hit(*tower, Attack() * numbers_->atkRate * salvo_.Grown(numbers_->damageRate));
    }

    // With time5 at 6 and time6 at 4, it shoots faster from 0 to 6 s, cools from 6 to 10 s, and
    // gets its usual clip back at 10 s.
    void Overload(Phase& overload) {
        PlaySound(EnumSound::tf_Boss14skill);
        Change(1, numbers_->time5, numbers_->atkadd, numbers_->atkspeedadd);
        Marks().Came("RaidBoss14Overload");
        overload.After(numbers_->time5, [this] {
            // It pairs with the mark set when the overload began, under the same name.
            Marks().Gone("RaidBoss14Overload");
            SetStrikeClip(1);
            // Cooling renews the same two buffs with values below zero instead of laying others
            // beside them.
            Change(-1, numbers_->time6, numbers_->atkreduce1, numbers_->atkspeedreduce1);
            // This one doesn't go through Change, as its value isn't multiplied by 100.
            Give(*this, {.BuffName = "RaidBoss14Damage", .Value1 = -numbers_->damageadd, .Duration = numbers_->time6});
        });
        overload.After(numbers_->time5 + numbers_->time6, [this] { SetStrikeClip(0); });
    }
    // Takes shares and turns them into percent: 0.3 with sign 1 gives 30, and 0.2 with sign -1
    // gives -20.
    void Change(float sign, float seconds, float attack, float speed) {
        Renew(*this, {.BuffName = "RaidBoss14Atk", .Value1 = sign * attack * 100, .Duration = seconds});
        Renew(*this, {.BuffName = "RaidBoss14AtkSpeed", .Value1 = sign * speed * 100, .Duration = seconds});
    }

    void Land(EntityTower& tower) override {
        PlaySound(EnumSound::tf_Boss14attack);
        // One roll settles both the buff and the look of the shot, so gas always blinds and flames
        // always burn.
        const bool blinds = Chance(0.5f);
        EnemyHit hit{.value = FinalDamage(&tower)};
        // Blinding is scaled by the hero's share, burning by its maximum health: 2000 at 0.02
        // makes a value of 40, with an interval of 1.
        hit.buffs.push_back(blinds ? BuffInfo{.BuffKind = "DevilGunHit",
                                              .BuffTime = numbers_->time2,
                                              .BuffValue = -numbers_->HitRateDebuff * ShareOf(&tower)}
                                   : BuffInfo{.BuffKind = "AlchemicalWarZhuosao",
                                              .BuffTime = numbers_->time1,
                                              .BuffValue = tower.MaxHp() * numbers_->bleedingLostHp,
                                              .Interval1 = 1});
        // A second roll, apart from the first. Both weakenings come together or not at all.
        if (Chance(numbers_->probability)) {
            const float seconds = numbers_->time3;
            hit.buffs.push_back({"RaidBoss14ReduceAtk", seconds, numbers_->atkreduce * -100});
            hit.buffs.push_back({"RaidBoss14ReduceCure", seconds, -numbers_->bloodreduce});
        }
        EntityEnemyShot::Shoot(*this, tower, std::move(hit), blinds ? Gas : Flames);
    }
};
REGISTER_FOES(EntityRaidBoss14, "EntityRaidBoss14");

}  // namespace
}  // namespace kelvrax
