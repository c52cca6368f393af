// The boss of Alchemy Town comes with a salvo, in a machine. When that breaks, it goes on by foot and throws grenades.
#include "battle/LevelControl.h"
#include "battle/controls/BattleAreaControl.h"
#include "battle/enemies/Alchemical.h"
#include "battle/enemies/Heard.h"
#include "battle/enemies/SureHit.h"
#include "battle/enemies/WorldBoss.h"
#include "battle/shots/EntityEnemyShot.h"
#include "engine/draw/SpriteList.h"

namespace kelvrax {
namespace {

// Opens with a salvo of four missiles, then chooses a shot for each attack by stage and by chance:
// gas or flames from the machine, a rocket or a grenade by foot. The base class runs SecondPhase
// and Rage, and takes its times from GetCourse. AttackTower hands its choice to Fire, which puts
// damage, harm and the furious_ flag into one hit; the salvo is shot directly and carries no harm.
class EntityAlchemicalWarEnemy final : public WorldBoss<Heard<EnumSound::tf_Master, Alchemical>> {
    static constexpr int Missiles = 4;
    static inline const ShotLook Salvo{.entity = 4037, .type = "EntityEnemyAlchemicalMissile", .hitEffect = 4038},
        Gas{.entity = 4043, .type = "EntityEnemyWarMissile", .hitEffect = 4040, .speed = 20},
        Flames{.entity = 4039, .type = "EntityEnemyWarMissile", .hitEffect = 4040, .speed = 20},
        Rocket{.entity = 4045, .type = "EntityEnemyWarMissile", .hitEffect = 4046, .speed = 15},
        Grenade{.entity = 4041, .type = "EntityEnemyWarGrenade", .hitEffect = 4042};
    struct Numbers {
        // The names time, time2 and Time are three separate values: the first is for the flames,
        // the second for the gas and the last, with a capital, for the grenade. The field
        // probability is a percentage, unlike the fractions around it.
        float damagereduce = 0.3f, healRate = 0.1f, bleedingLostHp = 0.02f, time = 3, HitRateDebuff = 0.2f, time2 = 3,
              probability = 50, atkscale = 5, Time = 3, damage = 0.5f, atk = 2, atkspeed = 2;
        FIELDS(damagereduce, healRate, bleedingLostHp, time, HitRateDebuff, time2, probability, atkscale, Time, damage,
               atk, atkspeed)
    };
    Params<Numbers> numbers_{*this};
    bool furious_ = false;

    Course GetCourse() const override { return {.entrance = 1, .change = 1.3f, .hurries = true, .explodes = 0}; }
    void OnStart() override {
        WorldBoss::OnStart();
        furious_ = false;
        Look("foe.AlchemicalWar");
        Combat().AddActionControl("AlchemicalWar", ActionControlType::ImmuneControl | ActionControlType::ImmuneWorld2 |
                                                       ActionControlType::ImmuneWorld5);
        Lend({.buff = {.BuffName = "AlchemicalWarReduceDamage", .Value1 = numbers_->damagereduce}});
        for (int i = 0; i < Missiles; ++i) {
            // A copy, because Salvo is shared by all bosses of this kind and each missile needs
            // its own offset.
            ShotLook missile = Salvo;
            // The offset is counted from the fire point: a spawn place at x = 4 and a fire point
            // at x = 7 give -3.
            missile.offset = Level().Area().GetMissileSpawnPos(i) - GetFirePointPos();
            // The target is asked for again for each missile, and one without a target isn't shot.
            // By default a missile has a tenth of the attack, so four make 0.4 of it.
            if (EntityTower* tower = AttackedTower())
                EntityEnemyShot::Shoot(*this, *tower, {.value = Attack() * numbers_->healRate}, missile);
        }
    }
    void OnKnockBack(float) override {}  // only waves throw it back
    void SecondPhase() override {
        // The strike clip changes at once, the look when the change is over, 1.3 seconds later.
        SetStrikeClip(1);
        After(GetCourse().change, [this] { Look("foe.AlchemicalWar.onFoot"); });
    }
    void Rage() override {
        // Fire reads this when it builds a hit, so a shot that is already in the air keeps what it
        // was given.
        furious_ = true;
        Give(*this,
             {.BuffName = "AlchemicalWarAttack", .Value1 = numbers_->atk * 100, .Value2 = numbers_->atkspeed * 100});
    }

    void AttackTower() override {
        EntityTower* tower = AttackedTower();
        // Allies and a missing tower are left to the base class; both ways below need a real
        // tower, as they take it by reference.
        if (FacesAlly() || !tower) return WorldBoss::AttackTower();
        SecondStage() ? FireByFoot(*tower) : FireFromMachine(*tower);
    }
    // Even odds between a loss of hit rate and a burn. The burn goes by the tower's maximum
    // health: 5000 gives a value of 100 at an interval of 1, for 3 seconds.
    void FireFromMachine(EntityTower& tower) {
        if (Chance(0.5f))
            Fire(tower, Gas, 1,
                 {.BuffKind = "DevilGunHit",
                  .BuffTime = numbers_->time2,
                  .BuffValue = -numbers_->HitRateDebuff * ShareOf(&tower)});
        else
            Fire(tower, Flames, 1,
                 {.BuffKind = "AlchemicalWarZhuosao",
                  .BuffTime = numbers_->time,
                  .BuffValue = tower.MaxHp() * numbers_->bleedingLostHp,
                  .Interval1 = 1});
    }
    void FireByFoot(EntityTower& tower) {
        // Divided by 100, as Chance takes a fraction: 50 becomes 0.5. The rocket passes an empty
        // harm, which Fire leaves out; the grenade has five times the attack.
        if (!Chance(numbers_->probability / 100)) return Fire(tower, Rocket, 1, {});
        Fire(tower, Grenade, numbers_->atkscale,
             {.BuffKind = "DevilGunBreak",
              .BuffTime = numbers_->Time,
              .BuffValue = -numbers_->damage * ShareOf(&tower)});
    }
    void Fire(EntityTower& tower, const ShotLook& look, float scale, const BuffInfo& buff) {
        EnemyHit hit{.value = Attack() * scale, .ignoreDodge = furious_};
        if (!buff.BuffKind.empty()) hit.buffs.push_back(buff);
        EntityEnemyShot::Shoot(*this, tower, std::move(hit), look);
    }
};
REGISTER_FOES(EntityAlchemicalWarEnemy, "EntityAlchemicalWarEnemy");

}  // namespace
}  // namespace kelvrax
