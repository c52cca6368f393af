// Vinomera plants flowers that shoot venom. More of them grow where her enemies fall, and now and then fog creeps up.
#include "battle/LevelControl.h"
#include "battle/abilities/SkillExecution.h"
#include "battle/allies/EntityMagicFlower.h"
#include "battle/combat/DamageAction.h"
#include "battle/controls/AllianceControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/perks/RangeGround.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

// Builds flowers from the numbers of several perks, and runs two timed effects beside them.
// Casting and kills both lead to Plant in MagicFlowerSkillHandler, which fills one set of flower
// numbers, lets the venom and harvest perks add theirs if she has them, and only then summons. The
// flower's hits come back through a callback into the same Poison that her own shots use. The
// haste for all and the fog need no flowers and follow their own clocks.
class VinomeraBreak final : public Perk {  // from time to time all attack faster
    struct Numbers {
        float SkillCD = 0, Time = 0, ATKSpeedBuff = 0;
        FIELDS(SkillCD, Time, ATKSpeedBuff)
    };
    Params<Numbers> numbers_{*this};

    bool EvenSealed() const override { return false; }
    void OnStart() override {
        // A pause below one second, zero included, turns the perk off.
        if (numbers_->SkillCD < 1) return;
        // The second number adds the buff's own time to the pause: with SkillCD 20 and Time 5 it
        // is 25.
        Every(numbers_->SkillCD, numbers_->Time + numbers_->SkillCD, [this] {
            EachSlime([this](EntityTower& tower) {
                Give(tower, {.BuffName = "DuAttackSpeedAdd",
                             .Value1 = numbers_->ATKSpeedBuff * 100,
                             .Duration = numbers_->Time});
            });
        });
    }
};
REGISTER_PERK(VinomeraBreak, Level150, 112);

class VenomousMissilesSkillHandler final : public Perk {  // those of her flowers, too
    struct Numbers {
        float param1 = 0, param2 = 0, Time = 0, range = 0, damageincrease = 0;
        FIELDS(param1, param2, Time, range, damageincrease)
    };
    Params<Numbers> numbers_{*this};

    void OnArrive(EntityTower&, EntityEnemy& enemy, DamageAction& hit) override {
        const BulletAttribute* shot = hit.slimeBulletAttribute();
        // Shots without general attack damage carry no venom, and the amount becomes the base of
        // the poison.
        if (shot && shot->generalAttackDamage > 0) Poison(enemy, static_cast<float>(shot->generalAttackDamage));
    }

public:
    // Both her own arrows and the hit callback set in Arm end here, so the rules for stacking live
    // in one place.
    void Poison(EntityEnemy& enemy, float damage) {
        if (enemy.IsDead()) return;
        // A running poison is left alone, so the damage of the hit that started it holds until it
        // ends. With param1 0.2 a hit of 50 gives 10 before ByCaster is applied.
        if (Evolved() && !enemy.Combat().HaveBuff("VenomousMissiles"))
            Give(enemy, {.BuffName = "VenomousMissiles",
                         .Value1 = ByCaster(numbers_->param1 * damage),
                         .Duration = numbers_->Time,
                         .Interval1 = 1});
        // The second debuff is tested apart from the first and needs no stars, so either can start
        // while the other still runs.
        if (!enemy.Combat().HaveBuff("VenomousMissiles1"))
            Give(enemy, {.BuffName = "VenomousMissiles1", .Value1 = -numbers_->param2, .Duration = numbers_->Time});
    }
    void Arm(EntityMagicFlower::Numbers& flower) {
        // The callback keeps a bare pointer to this handler, which must therefore live as long as
        // the flower may call it.
        flower.hit = [this](EntityEnemy& enemy, float damage) { Poison(enemy, damage); };
        flower.range = numbers_->range / TowerControl::YardsMultiple;
        flower.moreDamage = Newest() ? numbers_->damageincrease : 0;
    }
};
REGISTER_PERK(VenomousMissilesSkillHandler, Skill, 11203);

class MagicFlowerDeadSkillHandler final : public Perk {
    struct Numbers {
        float range = 0, param1 = 0, Time = 0, attackspeed = 0, duration1 = 0;
        int max = 0, stack = 0;
        FIELDS(range, param1, Time, attackspeed, duration1, max, stack)
    };
    Params<Numbers> numbers_{*this};

    // Defined below MagicFlowerSkillHandler, whose Plant template it needs in full.
    void OnKill(EntityTower&, EntityEnemy& killed, DamageAction&) override;
    bool Grows(engine::Vec3 place) const {
        const auto flowers = Level().Allies().Allies<EntityMagicFlowerDead>();
        // The limit counts only flowers grown from kills, not the planted ones. When IsOld holds
        // there is no limit; otherwise a max of 0 lets none grow.
        const bool full = !IsOld() && static_cast<int>(flowers.size()) >= numbers_->max;
        // Range is turned into world units and measured from the wall. With the wall at 2 and a
        // range of three times YardsMultiple, enemies have to fall below x = 5.
        const float edge =
            Level().Towers().entityPlayer()->GetWallPointX() + numbers_->range / TowerControl::YardsMultiple;
        // The roll comes last, so it is made only where a flower could really grow.
        return !full && place.x < edge && Chance(ByCaster(numbers_->param1));
    }

public:
    void Hasten(EntityMagicFlower::Numbers& flower) {  // each that comes hurries the others, and her
        // Set before the stars are asked, because it depends on Newest alone.
        flower.mustCritical = Newest();
        if (!ByStars()) return;
        flower.faster = numbers_->attackspeed;
        flower.fasterFor = numbers_->duration1;
        flower.fasterStacks = numbers_->stack;
        // She gets the rate times 100 while the flower above takes the plain fraction: 0.1 goes to
        // the flower as 0.1 and to her as 10.
        Give(Tower(), {.BuffName = "MagicFlowerAddAtkSpeed",
                       .Value1 = numbers_->attackspeed * 100,
                       .Duration = numbers_->duration1,
                       .CustomStackCount = numbers_->stack});
    }
};
REGISTER_PERK(MagicFlowerDeadSkillHandler, Skill, 11202);

class MagicFlowerSkillHandler final : public Perk {
    struct Numbers {
        float param1 = 0, Time = 0;
        float health = 0;  // with her artifact: her flowers' share of her own
        FIELDS(param1, Time, health)
    };
    Params<Numbers> numbers_{*this};

    bool WantsCast(bool) override { return !Enemies(InRange()).empty(); }  // as soon as she can shoot
    void OnCast(EntityTower& vinomera, engine::Vec3) override {
        Gesture(vinomera.Combat());
        Plant<EntityMagicFlower>(Level().Allies().GetMagicFlowerPos(), numbers_->Time);
    }
    static void Gesture(CombatEntity& vinomera) {  // the skill's own timeline is that of a flower that withers
        // Calling back on an empty list would be undefined, so without a running cast there is no
        // gesture.
        if (vinomera.SpellingExecution.empty()) return;
        SkillExecution& cast = *vinomera.SpellingExecution.back();
        // The new execution takes over the ability and aim of the current cast, so it has to begin
        // before that one is ended.
        cast.BeginNewExecution("Execution_1016_Cast", cast.SkillAbility(), cast.GetAim());
        cast.EndExecute();
    }

public:
    // The class of flower and its lifetime come from the caller; attack, health and splash come
    // from this perk, for flowers grown from kills as well.
    template <class Flower>
    void Plant(engine::Vec3 place, float seconds) {
        EntityMagicFlower::Numbers flower{
            .seconds = seconds, .attack = ByCaster(numbers_->param1), .splashes = Newest()};
        // Without the artifact the flower keeps the default health of its own numbers.
        if (numbers_->health > 0) flower.health = Tower().MaxHp() * numbers_->health;
        if (Evolved())
            flower.wither = [this](engine::Vec3 at) {
                // Asked when the flower withers, not when it is planted, as she may have fallen in
                // between.
                if (!Tower().Stands()) return;
                PlaySound(EnumSound::tf_Flower);
                CastOwn(at);
            };
        // Both perks have to write into the numbers before Summon takes them below. Hasten also
        // gives her the haste at this point, so it belongs to each planting.
        if (auto* venom = Other<VenomousMissilesSkillHandler>()) venom->Arm(flower);
        if (auto* harvest = Other<MagicFlowerDeadSkillHandler>()) harvest->Hasten(flower);
        Tower().Lasting().Summon<Flower>(place, flower);
    }
};
REGISTER_PERK(MagicFlowerSkillHandler, Skill, 11201);

void MagicFlowerDeadSkillHandler::OnKill(EntityTower&, EntityEnemy& killed, DamageAction&) {
    const engine::Vec3 place = killed.GetNode().WorldPosition();
    auto* flowers = Other<MagicFlowerSkillHandler>();
    // Without the flower perk nothing is rolled or planted. The lifetime is this perk's own Time,
    // not that of the cast flowers.
    if (flowers && Grows(place)) flowers->Plant<EntityMagicFlowerDead>(place, numbers_->Time);
}

class Vinomera200SkillHandler final : public Perk {  // poisonous fog, as far as the heroes shoot
    struct Numbers {
        float cd = 0, time = 0, param1 = 0, movespeed = 0, statusdebuff = 0;
        FIELDS(cd, time, param1, movespeed, statusdebuff)
    };
    Params<Numbers> numbers_{*this};
    Phase fog_{*this};
    static constexpr float Startled = 1;  // seconds that who comes into it is slow

    void OnStart() override {
        // As the fog's own time is part of the second number, cd is the pause between two fogs: a
        // cd of 12 and a time of 6 make 18.
        if (numbers_->cd >= 1) Every(numbers_->cd, numbers_->time + numbers_->cd, [this] { Spread(); });
    }
    void Spread() {
        // The phase must begin before the ground effect, the area and the clean-up are tied to it.
        fog_.Begin(numbers_->time);
        SeeInRange(fog_, EnumEntity::EntityDuwuGround, 3.6f);
        // The buff here carries only a name; the values come from Poison, which is called for
        // those the area takes in.
        fog_.Lend({.buff = {.BuffName = "DuwuDamage"},
                   .where = InRange(),
                   .give = [this](EntityEnemy& enemy) { Poison(enemy); },
                   .take = [](EntityEnemy&) {}});  // who walks out of it stays poisoned
        // This clears only enemies in range at that moment. Those who left earlier keep the poison
        // until its own duration is over.
        fog_.AtEnd([this] {
            EachEnemy(InRange(), [](EntityEnemy& enemy) {
                for (const char* buff : {"DuwuDamage", "DuwuMoveSpeed"}) enemy.Combat().RemoveBuff(buff);
            });
        });
    }
    void Poison(EntityEnemy& enemy) {
        Give(enemy, {.BuffName = "DuwuDamage",
                     .Value1 = Attack() * numbers_->param1,  // the Caster set leaves it alone
                     .Duration = numbers_->time,
                     .Interval1 = 1});
        // The slowing is much shorter than the poison may be, and its shares are turned into
        // negative percent: a movespeed of 0.3 becomes -30.
        if (Evolved())
            Give(enemy, {.BuffName = "DuwuMoveSpeed",
                         .Value1 = numbers_->movespeed * -100,
                         .Duration = Startled,
                         .Value2 = numbers_->statusdebuff * -100});
    }
};
REGISTER_PERK(Vinomera200SkillHandler, Skill, 11204);

}  // namespace
}  // namespace kelvrax
