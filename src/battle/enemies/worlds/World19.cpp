// Sky Islands
#include "battle/combat/DamageAction.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/LightningMage.h"
#include "battle/enemies/MultiMode.h"
#include "battle/enemies/WorldBoss.h"
#include "battle/entities/EntityParticle.h"
#include "data/EnumEntity.h"

namespace kelvrax {
namespace {

// Two simple foes run on shared classes, in a usual and a multi-mode form; the four classes below
// add their own skills through the hooks of their bases. OnStart gives lasting effects and starts
// timers, OnHit adds something to a blow, and AttackTower may put a skill in place of one. Little
// state is kept in fields: effects live in named buffs, and the priest finds out how strong it is
// by counting who bears its gale. The boss adds its later stages in SecondPhase and Rage.
REGISTER_FOES(EntityEnemy, "EntityFirmamentInfantryEnemy", "EntityFirmamentShooterEnemy");
REGISTER_FOES(MultiModeInfantry<>, "MMEntityFirmamentInfantryEnemy");
REGISTER_FOES(MultiModeArcher<>, "MMEntityFirmamentShooterEnemy");

class EntityFirmamentKnightEnemy final : public EntityEnemy {  // dodges at first; whom it hits bleeds
    struct Numbers {
        float time1 = 3, dodge = 0.3f, time2 = 2, hpScale = 0.01f, HpRegen = 0.01f;
        int maxNum = 5;
        FIELDS(time1, dodge, time2, hpScale, HpRegen, maxNum)
    };
    Params<Numbers> numbers_{*this};

    // Given once, at the start: after time1 seconds the dodging ends and doesn't come back.
    void OnStart() override {
        Give(*this, {.BuffName = "FirmamentKnightDodge", .Value1 = numbers_->dodge, .Duration = numbers_->time1});
    }
    // The bleeding is measured by the victim: 1% of 300 health is 3 for each interval. Further
    // hits stack it, up to maxNum. Value2 is negative because it lowers regeneration instead of
    // adding to it.
    void OnHit(EntityTower& tower, DamageAction&) override {
        Give(tower, {.BuffName = "FirmamentKnightPenetrate",
                     .Value1 = tower.MaxHp() * numbers_->hpScale,
                     .Duration = numbers_->time2,
                     .CustomStackCount = numbers_->maxNum,
                     .Value2 = -numbers_->HpRegen,
                     .Interval1 = 1});
    }
};
REGISTER_FOES(EntityFirmamentKnightEnemy, "EntityFirmamentKnightEnemy");

// Differs from LightningMage just in its reach, which grows by atkrange at the start.
class EntityFirmamentMasterEnemy final : public LightningMage {
    void OnStart() override { AttackRange += numbers_->atkrange; }
};
REGISTER_FOES(EntityFirmamentMasterEnemy, "EntityFirmamentMasterEnemy");

// The wind that it sends lets others strike the wall from anywhere. The more of them it carries, the stronger it is.
class EntityFirmamentPriestEnemy final : public EntityEnemy {
    // Gale is what the others bear, Wind what the priest itself bears. Strengthen counts the first
    // to set the second, so the two names must stay apart.
    static constexpr const char* Gale = "FirmamentPriestkuanglan";
    static constexpr const char* Wind = "FirmamentPriestkuangfeng";
    struct Numbers {
        float cd = 6, time1 = 3, damage = 0.3f, dodge = 0.3f, atkscale = 0.1f, atkAdd = 0.5f;
        int number1 = 1;
        FIELDS(cd, time1, damage, dodge, atkscale, atkAdd, number1)
    };
    Params<Numbers> numbers_{*this};

    void OnStart() override {
        constexpr float Pace = 0.5f;
        // Without a pause or a duration no wind is sent at all, which also keeps Every from
        // getting an interval of 0. The counting below runs in any case.
        if (numbers_->cd > 0 && numbers_->time1 > 0) Every(numbers_->cd, [this] { SendWind(); });
        Every(Pace, [this] { Strengthen(); });
    }
    // Its last breath carries everyone suitable within 2 of it, without the limit of number1 that
    // SendWind keeps.
    void OnFall() override {
        constexpr float Around = 2;
        EachEnemy([this, near = Near(Around)](EntityEnemy& other) {
            if (near.Fits(other) && CanCarry(other)) Carry(other);
        });
    }

    // Priests never carry each other, since they share an EnemyId. Bosses, summoned foes and those
    // out of reach are left out too.
    bool CanCarry(EntityEnemy& other) const {
        return other.EnemyId() != EnemyId() && !other.IsBoss() && !other.isSummon && other.InReach();
    }
    void SendWind() {  // those who strike by hand already come first
        int left = numbers_->number1;
        // The test compares with first, so the two rounds share nobody. With number1 = 3 and one
        // fighter at the wall, the first round takes that one and the second asks for 2 more. Some
        // is called once for each round, so counting down inside the loop doesn't cut the round
        // short.
        for (const bool first : {true, false}) {
            const auto meant = [&](EntityEnemy& other) {
                return CanCarry(other) && (other.AtTarget() && !other.IsLongRange()) == first;
            };
            for (EntityEnemy* other : Some(left, meant)) {
                Carry(*other);
                --left;
            }
        }
    }
    void Carry(EntityEnemy& other) {
        // SendWind isn't started without a duration, but OnFall comes here as well, so the test is
        // needed again.
        if (numbers_->time1 <= 0) return;
        Give(other,
             {.BuffName = Gale, .Value1 = numbers_->damage, .Duration = numbers_->time1, .Value2 = numbers_->dodge});
        // Lasts exactly as long as the gale, so the far strike and the buff end together.
        other.LetBlowsFly(EnumEntity::EntityEnemyKljh, numbers_->time1);
    }
    void Strengthen() {
        // Counts by the buff's name, so a gale sent by another priest strengthens this one too.
        const auto carried = Enemies([](EntityEnemy& other) { return other.Combat().HaveBuff(Gale); });
        if (carried.empty()) return Combat().RemoveBuff(Wind);
        // Three carried foes give 0.3, that is 30 percent; from five on it stays at atkAdd, 50
        // percent. With none left the buff is removed above instead of being set to 0.
        const float more = std::min(numbers_->atkAdd, numbers_->atkscale * static_cast<float>(carried.size()));
        Combat().ResetBuffValue({.BuffName = Wind, .Value1 = more * 100}, &Combat());
    }
};
REGISTER_FOES(EntityFirmamentPriestEnemy, "EntityFirmamentPriestEnemy");

// Hurls lightning at all heroes instead of some blows. Furious, it burns them as long as it lives, and paralyses.
class EntityFirmamentSkyOverlordEnemy final : public WorldBoss<EntityEnemy> {
    struct Numbers {
        float dodge = 0.3f, atkspeed = 0.1f;                             // lent to all
        float rate1 = 0.2f, atk = 0.5f, time1 = 2, damagereduce = 0.3f;  // of the lightning
        float atkAdd = 0.3f, cd = 1, hpScale = 0.1f, HpRegen = 0.1f;     // furious
        float rate = 0.1f, time2 = 1;                                    // of the paralysis
        float atk1 = 0.4f, atkspeed2 = 0.4f;                             // of its rage
        FIELDS(dodge, atkspeed, rate1, atk, time1, damagereduce, atkAdd, cd, hpScale, HpRegen, rate, time2, atk1,
               atkspeed2)
    };
    Params<Numbers> numbers_{*this};

    Course GetCourse() const override { return {.entrance = 1.2f, .explodes = 0}; }

    void OnStart() override {
        WorldBoss::OnStart();
        ResistAll();
        // No condition is given here, unlike in loans that pick their receivers.
        Lend({.buff = {
                  .BuffName = "FirmamentSkyOverlord", .Value1 = numbers_->dodge, .Value2 = numbers_->atkspeed * 100}});
    }
    // One throw decides: at 0.2, one attack in five becomes lightning, and the usual blow is then
    // left out.
    void AttackTower() override { Chance(numbers_->rate1) ? HurlLightning() : WorldBoss::AttackTower(); }
    void OnHit(EntityTower& tower, DamageAction& hit) override {
        // Only the main target can be paralysed, so a blow that splashes throws the die once and
        // not for each hero it touches.
        if (SecondStage() && hit.AttackTargetType == AttackTargetType::PrimaryTarget && Chance(numbers_->rate))
            Give(tower, {.BuffName = "FirmamentSkyOverlordParalysis", .Duration = numbers_->time2});
    }

    // Three bolts fall, at 0.5, 1 and 1.2 seconds after the start; at half the attack each, they
    // make 1.5 times the attack for a hero who stands through all of them. The weakening comes
    // with the first bolt and lasts 2 seconds, so it is still on when the last one falls.
    void HurlLightning() {
        Play("yinleiqiang");
        After(0.5f, [this] {
            LightningLands();
            EachSlime([this](EntityTower& tower) {
                Give(tower, {.BuffName = "FirmamentSkyOverlordReduceDamage",
                             .Value1 = -numbers_->damagereduce,
                             .Duration = numbers_->time1});
            });
        });
        // Both delays count from the start of the skill and not from the first bolt.
        for (const float later : {1.f, 1.2f}) After(later, [this] { LightningLands(); });
    }
    void LightningLands() {
        // The heroes are looked up for each bolt, so one who fell after the first isn't struck by
        // the next. Dodging doesn't help against any of them.
        EachSlime([this](EntityTower& tower) {
            Level().ShowEntity<EntityParticleAutoHide>(EnumEntity::EntityButtleHitEffectShandian,
                                                       EntityData(tower.HitPoint().WorldPosition()));
            Level().Towers().EnemyAttackTargetTower(*this, &tower,
                                                    {.value = Attack() * numbers_->atk, .ignoreDodge = true});
        });
    }

    // The growth takes as long as the change of stage itself, since both read the same number. The
    // burning is given once to the heroes present at that moment, without a duration; 10% of 500
    // health makes 50 each cd seconds, and regeneration drops with it.
    void SecondPhase() override {
        constexpr float Larger = 1.2f;
        Scales().ApplyScaleModifier("Furious", {Larger, Larger, 1}, GetCourse().change, ScaleMode::Multiply);
        SetSecondRedAni();
        Give(*this, {.BuffName = "FirmamentSkyOverlordAtk", .Value1 = numbers_->atkAdd * 100});
        EachSlime([this](EntityTower& tower) {
            Give(tower, {.BuffName = "FirmamentSkyOverlordDamage",
                         .Value1 = tower.MaxHp() * numbers_->hpScale,
                         .Value2 = -numbers_->HpRegen,
                         .Interval1 = numbers_->cd});
        });
    }
    // Comes on top of the fury's buff, as it has a name of its own.
    void Rage() override {
        Give(*this, {.BuffName = "FirmamentSkyOverlordThrid",
                     .Value1 = numbers_->atk1 * 100,
                     .Value2 = numbers_->atkspeed2 * 100});
    }
};
REGISTER_FOES(EntityFirmamentSkyOverlordEnemy, "EntityFirmamentSkyOverlordEnemy");

}  // namespace
}  // namespace kelvrax
