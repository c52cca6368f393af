// The Unicorn keeps the team pure and takes hits for it. Enemies turn to crystal, and the hearts that it gathers catch
// whoever is about to fall.
#include <algorithm>

#include "battle/LevelControl.h"
#include "battle/combat/DamageAction.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/perks/SkillCounter.h"
#include "battle/shots/EntityEnergy.h"
#include "battle/towers/HeroSigns.h"
#include "data/EnumEntity.h"

namespace kelvrax {
namespace {

// Deaths, hits and timers feed one another here through perks that look each other up with Other
// and do without whichever is absent. UnicornImpactSkillHandler turns deaths into energy and
// passes the same gain on to PureHeartSkillHandler, whose hearts are spent on rescues. Sealing
// runs through PureDomainSkillHandler: its own rolls, a fading imprint and the impact's strike all
// end in its Seal, which in turn asks the other two how much weaker the enemy becomes. This buff
// name ties the circle together, since Seal writes it and OnEnemyDying reads it to tell a
// crystal's death from a plain one.
constexpr const char* Sealed = "CrystalSeal";

// Wards off a share of the others' hits, and bears that as long as it is well. Its wounds make all stronger.
class UnicornMechanic150 final : public Perk {
    // damagePercent, minHpPercent and atkPercent are fractions of one. param1 is the share of
    // health that makes up one wound, and param2 is the part of the bonus that the others get.
    struct Numbers {
        float damagePercent = 0, minHpPercent = 0, param1 = 0, atkPercent = 0, param2 = 0;
        FIELDS(damagePercent, minHpPercent, param1, atkPercent, param2)
    };
    Params<Numbers> numbers_{*this};
    Phase stronger_{*this};
    int wounds_ = 0;  // steps of lost health

    Hears Whom() const override { return Hears::All; }
    void OnStart() override { wounds_ = 0; }
    // With the count back at zero, the next CountWounds sees a change if any wound is there, and
    // hands the bonus out again to all, the risen one included.
    void OnRise(EntityTower&) override { wounds_ = 0; }  // it gets its share, too
    void BeforeHurt(EntityTower& tower, DamageAction& hit) override {
        // Its own hits stay whole, or it would ward off a share from itself only to bear it again.
        if (&tower == &Tower()) return;
        // The clamp keeps the share between nothing and the whole hit, so the rest can't turn
        // negative or grow.
        const float warded = hit.DamageValue * std::clamp(numbers_->damagePercent, 0.f, 1.f);
        // What it can lose before it reaches its floor. With 350 of 1000 health and minHpPercent
        // 0.3 the room is 50. A hit of 400 at damagePercent 0.2 then leaves 320 for the other, and
        // of the 80 warded off the Unicorn bears 50; the last 30 are gone.
        const float room = Tower().HP() - Tower().MaxHp() * numbers_->minHpPercent;
        // This comes before the room is looked at, so the other is spared even when the Unicorn is
        // at its floor and bears nothing.
        hit.DamageValue -= warded;
        const float borne = std::min(warded, room);
        if (borne <= 0) return;
        // The callback holds borne and hit by reference, so it may run only while this call lasts.
        Tower().Combat().ReceiveRangeDamage(borne,
                                            [&] { HeroSigns::Of(Tower()).ShowDamage(Tower(), borne, hit.HurtType); });
        CountWounds();  // where it may not fight it has no frames
    }
    void OnFrame(float) override { CountWounds(); }
    void CountWounds() {
        if (numbers_->param1 <= 0) return;
        // Only full steps count: at 620 of 1000 health and param1 0.1 the loss is 3.8 steps, which
        // makes 3 wounds. The lower bound covers health above the maximum.
        const int wounds = std::max(static_cast<int>((1 - Tower().HP() / Tower().MaxHp()) / numbers_->param1), 0);
        // This runs each frame and after a borne hit, so it goes on only when the count has
        // changed.
        if (std::exchange(wounds_, wounds) == wounds) return;
        // The phase begins anew even at zero wounds, where no new bonus follows.
        stronger_.Begin();
        if (wounds == 0) return;
        EachSlime([&](EntityTower& tower) {
            // EachSlime reaches the Unicorn as well, and it takes the full bonus. With atkPercent
            // 0.05, 3 wounds and param2 0.5 it gets 15 and each of the others 7.5.
            const float share = &tower == &Tower() ? 1 : numbers_->param2;
            stronger_.Give(tower, {.BuffName = "UnicornMechanic150AtkPercent",
                                   .Value1 = numbers_->atkPercent * static_cast<float>(wounds) * share * 100});
        });
    }
};
REGISTER_PERK(UnicornMechanic150, Level150, 127);

class PureDomainSkillHandler final : public Perk {
    struct Numbers {
        float duration1 = 0, interval = 1, atkPercent = 0, maxHpDamage = 0, Bossreduce = 0, attack1 = 0, attack2 = 0;
        float probability = 0, duration2 = 0, builtInCd = 0;
        FIELDS(duration1, interval, atkPercent, maxHpDamage, Bossreduce, attack1, attack2, probability, duration2,
               builtInCd)
    };
    Params<Numbers> numbers_{*this};
    Phase domain_{*this, Phase::RunsOut};
    static constexpr const char* Rests = "PureDomainCd";   // soon after a seal only its imprint seals an enemy again
    // With duration1 at 5 the phase lasts 5.05 seconds, so a beat due at second 5 still falls
    // inside it.
    static constexpr float SealPace = 1, Closing = 0.05f;  // seconds; what is due at its very end still comes

public:
    // Defined at the end of the file, because it calls methods of two classes that are declared
    // only further down. It doesn't look at Rests itself; callers that must respect the rest use
    // SealUnlessItRests.
    void Seal(EntityEnemy& enemy, float seconds, float rest);
    void SealUnlessItRests(EntityEnemy& enemy, float seconds, float rest) {
        if (!enemy.Combat().HaveBuff(Rests)) Seal(enemy, seconds, rest);
    }

private:
    void OnCast(EntityTower&, engine::Vec3 place) override {
        // Begin has to come first, as the effect, the beats, the bonus and the clean-up below all
        // hang on this phase.
        domain_.Begin(numbers_->duration1 + Closing);
        domain_.See(EnumEntity::PureDomainEffect, place);
        EachSlime([this](EntityTower& tower) { Purify(tower); });
        // In dungeons the part that is taken from the enemy's health falls away. It is settled at
        // the cast and copied into the beat.
        const float ofHealth = Level().GetGameMode() == GameMode::Dungeons ? 0 : numbers_->maxHpDamage;
        domain_.Every(numbers_->interval, [this, ofHealth] {
            EachEnemy([&](EntityEnemy& enemy) {
                Hit(enemy, DamageTo(enemy, {numbers_->atkPercent, ofHealth, numbers_->Bossreduce, true}));
            });
        });
        if (!Newest()) return;
        domain_.Every(SealPace, [this] {
            EachEnemy([this](EntityEnemy& enemy) {
                // Each enemy gets its own roll each second, before its rest is looked at. At
                // probability 0.1, twenty enemies that don't rest give two seals a second on
                // average.
                if (Chance(numbers_->probability)) SealUnlessItRests(enemy, numbers_->duration2, numbers_->builtInCd);
            });
        });
    }
    void Purify(EntityTower& tower) {
        constexpr const char* Pure = "PureDomain";
        // First what already clings to the slime goes, then the immunity keeps new debuffs off.
        // The other way round would leave the old ones to the immunity, which is asked only to
        // ward off.
        tower.Combat().RemoveAllDeBuffs();
        tower.Combat().AddActionControl(Pure, ActionControlType::ImmuneDebuff);
        // The immunity was added without a duration, so the phase has to take it back. The slime
        // may be gone by then, hence the reference that is tested first.
        domain_.AtEnd([tower = engine::Ref<EntityTower>(tower)] {
            if (tower) tower->Combat().RemoveActionControl(Pure);
        });
        const bool water = tower.Element() == EnumElement::Water;
        if (Evolved())
            domain_.Give(tower, {.BuffName = "PureDomainAtkPercent",
                                 .Value1 = (water ? numbers_->attack1 : numbers_->attack2) * 100});
    }
};
REGISTER_PERK(PureDomainSkillHandler, Skill, 12701);

class CrystalImprintSkillHandler final : public Perk {  // each enemy once; when it fades, it turns to crystal
    struct Numbers {
        float duration1 = 0, atkReduce = 0, moveSpeedReduce = 0, duration2 = 0, builtInCd = 0, damageincrease = 0;
        FIELDS(duration1, atkReduce, moveSpeedReduce, duration2, builtInCd, damageincrease)
    };
    Params<Numbers> numbers_{*this};
    // Nothing here sets a mark back, so an enemy whose imprint has faded doesn't get a second one.
    PerEnemy<bool> imprinted_;

public:
    float MoreDamage() const { return Newest() ? numbers_->damageincrease : 0; }  // to who is sealed

private:
    void OnArrive(EntityTower&, EntityEnemy& enemy, DamageAction&) override {
        // The dead are turned away before the mark is set; for the living, the exchange tests and
        // sets it in one step.
        if (enemy.IsDead() || std::exchange(imprinted_[enemy], true)) return;
        Give(enemy,
             {.BuffName = "CrystalImprint",
              .Value1 = numbers_->atkReduce * -100,
              .Duration = numbers_->duration1,
              .Value2 = numbers_->moveSpeedReduce * -100},
             [this, enemy = engine::Ref<EntityEnemy>(enemy)] {
                 // This runs after the imprint's time, when the enemy may have died or vanished.
                 if (enemy && !enemy->IsDead()) Fade(*enemy);
             });
    }
    void Fade(EntityEnemy& enemy) {
        if (!Evolved() || AgainstGiant()) return;
        // It calls Seal directly, so a rest left by an earlier seal doesn't hold it back. Without
        // the domain perk the imprint just ends.
        if (auto* domain = Other<PureDomainSkillHandler>())
            domain->Seal(enemy, numbers_->duration2, numbers_->builtInCd);
    }
};
REGISTER_PERK(CrystalImprintSkillHandler, Skill, 12702);

// What deaths give becomes hearts. Enough of them catch a slime that is about to fall, and they outlast the Unicorn.
class PureHeartSkillHandler final : public Perk {
    struct Numbers {
        int stack = 0, max = 0, layer = 0;
        float param1 = 0, param2 = 0, HPheal = 0;
        FIELDS(stack, max, layer, param1, param2, HPheal)
    };
    Params<Numbers> numbers_{*this};
    // The count here and the stacks of the Heart buff on the Unicorn must stay equal; Beat raises
    // the stacks and Rescue lowers both.
    SkillCounter hearts_{*this, SkillCounter::Lasts};
    int energy_ = 0;  // towards the next one
    static constexpr const char* Heart = "UnicornPureHeart";

public:
    void Gather(int energy) {
        if (numbers_->stack <= 0) return;
        energy_ += energy;
        const int before = hearts_.Count();
        // With stack 5, 3 energy left over and 4 gained, 7 make one heart and 2 stay for the next.
        // The remainder is kept the same way when the hearts are already at max.
        hearts_.Add(energy_ / numbers_->stack, numbers_->max);
        energy_ %= numbers_->stack;
        // Only hearts that were really added get a buff, so the cap holds for the stacks, too.
        Beat(hearts_.Count() - before);
    }

private:
    Hears Whom() const override { return Hears::All; }
    // Hearts counted before this start get their buffs again.
    void OnStart() override { Beat(hearts_.Count()); }
    void Beat(int hearts) {  // they make the Unicorn stronger, too
        for (; hearts > 0; --hearts)
            Give(Tower(), {.BuffName = Heart, .Value1 = numbers_->param1 * 100, .Value2 = numbers_->param2});
    }
    int RescueTurn() const override { return 3; }
    bool Rescue(EntityTower& tower) override {
        // The stars are checked first, so no heart is spent on a rescue that can't happen. Spend
        // refuses if fewer than layer are there.
        if (!Evolved() || !hearts_.Spend(numbers_->layer)) return false;
        Tower().Combat().RemoveStackBuff(Heart, numbers_->layer);
        // Health is set, not added, and is measured by the slime's own health number: 2000 at
        // HPheal 0.3 gives 600.
        tower.Combat().Attributes()->HealthPoint().SetBase(tower.Numbers().health * numbers_->HPheal);
        tower.See(EnumEntity::PureHeartEffect, tower.GetNode().WorldPosition());
        return true;
    }
};
REGISTER_PERK(PureHeartSkillHandler, Skill, 12704);

class UnicornImpactSkillHandler final : public Perk {  // deaths give it strength; when many are near, it strikes all
    struct Numbers {
        float probability = 0;
        int energycount = 0, max = 0, number = 0;
        float atkPercent = 0, maxHpDamage = 0, bossRate = 0, maxHpReduce = 0, duration2 = 0, builtInCd = 0;
        FIELDS(probability, energycount, max, number, atkPercent, maxHpDamage, bossRate, maxHpReduce, duration2,
               builtInCd)
    };
    Params<Numbers> numbers_{*this};
    SkillCounter energy_{*this};
    static constexpr float Pause = 1.5f, StrikesAfter = 0.8f;
    static constexpr std::size_t Many = 5;

public:
    float LessHealth() const { return Newest() ? numbers_->maxHpReduce : 0; }  // of who is sealed

private:
    void OnStart() override {
        WheneverReady(Pause, [this] {
            // Spending comes last, so energy is lost only when the strike really follows. The
            // count is tested first to spare the search for enemies.
            if (energy_.Count() < numbers_->number || !Crowded() || !energy_.Spend(numbers_->number)) return false;
            See(EnumEntity::UnicornImpactEffect, Road());
            // Enemies are gathered when the strike lands, not when the effect appears.
            After(StrikesAfter, [this] { EachEnemy([this](EntityEnemy& enemy) { Strike(enemy); }); });
            return true;
        });
    }
    void OnEnemyDying(EntityEnemy& enemy) override {
        // At full energy a death gives nothing, hearts included.
        if (energy_.Count() >= numbers_->max) return;
        const bool crystal = Evolved() && enemy.Combat().HaveBuff(Sealed);
        if (!crystal && !Chance(numbers_->probability)) return;
        // A crystal's death is certain to give energycount; any other gives 1, and only if the
        // roll succeeds.
        const int gained = crystal ? numbers_->energycount : 1;
        energy_.Add(gained, numbers_->max);
        // Hearts get the whole gain, even what the energy had no room for: at 9 of 10 a gain of 3
        // still passes on 3.
        if (auto* hearts = Other<PureHeartSkillHandler>()) hearts->Gather(gained);
        EntityEnergy::Send(*this, EnumEntity::UnicornEnergyEffect, enemy.HarmPoint().WorldPosition(), Tower(),
                           EnumEntity::UnicornEnergyGetEffect);
    }
    bool Crowded() {
        const std::vector<EntityEnemy*> near = Enemies(InRange());
        // In a boss challenge this holds even with nobody near; elsewhere it takes five enemies or
        // a single boss.
        return Level().GetGameMode() == GameMode::BossChallenge || near.size() >= Many ||
               std::ranges::any_of(near, &EntityEnemy::IsBoss);
    }
    void Strike(EntityEnemy& enemy) {
        Hit(enemy, {numbers_->atkPercent, numbers_->maxHpDamage, numbers_->bossRate}, SkillCritical());
        auto* domain = Other<PureDomainSkillHandler>();
        // The hit just before may have killed it, so life is tested only now.
        if (domain && Evolved() && !enemy.IsDead())
            domain->SealUnlessItRests(enemy, numbers_->duration2, numbers_->builtInCd);
    }
};
REGISTER_PERK(UnicornImpactSkillHandler, Skill, 12703);

// A sealed enemy can do nothing, and the other skills make it weaker.
void PureDomainSkillHandler::Seal(EntityEnemy& enemy, float seconds, float rest) {
    const auto* imprint = Other<CrystalImprintSkillHandler>();
    const auto* impact = Other<UnicornImpactSkillHandler>();
    // This must come before the rest is worked out, because the rest counts from the seal's end.
    // If 2 seconds remain 2 and rest is 6, Rests lasts 8.
    seconds = HeldByCaster(seconds);
    Renew(enemy, {.BuffName = Rests, .Duration = seconds + rest});
    // Both values are negative because they weaken: a health share of 0.1 becomes -10, while
    // MoreDamage goes in unscaled. A perk that isn't there adds 0.
    Renew(enemy, {.BuffName = Sealed,
                  .Value1 = imprint ? -imprint->MoreDamage() : 0,
                  .Duration = seconds,
                  .Value2 = impact ? impact->LessHealth() * -100 : 0,
                  .TakesHealth = !AgainstGiant()});
}

}  // namespace
}  // namespace kelvrax
