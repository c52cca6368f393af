// Monilia's medicine does good to the team, its side effects go to the enemies: pollen that spreads, spores that burst,
// and who has hay fever may shrink.
#include <algorithm>

#include "battle/LevelControl.h"
#include "battle/controls/AllianceControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/perks/ForTeam.h"
#include "battle/waves/WaveEnemyControl.h"
#include "battle/zones/Traps.h"
#include "data/tables/enemies/DataEnemy.h"

namespace kelvrax {
namespace {

// The share comes on top of Monilia's own heal, which is not reduced: a heal of 200 at a rate of
// 0.3 gives the weakest 60, and a timed buff with it.
class MoniliaMechanic150 final : public Perk {  // of each heal that leaves it hurt, the weakest gets a share
    struct Numbers {
        float healShareRate = 0, Time = 0, hitRate = 0, finalDamageRate = 0;
        FIELDS(healShareRate, Time, hitRate, finalDamageRate)
    };
    Params<Numbers> numbers_{*this};

    bool EvenSealed() const override { return false; }
    void OnCure(EntityTower& monilia, float amount) override {
        if (!numbers_ || amount <= 0 || monilia.HP() >= monilia.MaxHp()) return;
        EntityTower* weakest = nullptr;
        const auto left = [](const EntityTower& tower) { return tower.HP() / tower.MaxHp(); };
        EachSlime([&](EntityTower& tower) {
            // Fractions are compared, not points: 300 of 1000 is weaker than 50 of 100. On a tie
            // the first one found stays.
            if (&tower != &monilia && (!weakest || left(tower) < left(*weakest))) weakest = &tower;
        });
        // weakest is null when no other slime is there, and full health on it means that none of
        // the others needs the share.
        if (!weakest || left(*weakest) >= 1) return;
        weakest->Combat().AddHP(amount * numbers_->healShareRate);
        Give(*weakest, {.BuffName = "MoniliaSharedHealBuff",
                        .Value1 = numbers_->hitRate,
                        .Duration = numbers_->Time,
                        .Value2 = numbers_->finalDamageRate});
    }
};
REGISTER_PERK(MoniliaMechanic150, Level150, 129);

// Help gives the passive buffs of the newest tier, OnCast the timed ones, which go through works_.
// The hay fever perk reads the MoniliaPanacea buff to tell whose hits may infect.
class PanaceaSkillHandler final : public ForTeam {
    struct Numbers {
        float Duration = 0, atkPercent = 0, crit = 0, AllyHP = 0, healBoost = 0;
        float soloBuffRate = 1, teamBuffRate = 1, passiveAtk = 0, passiveHp = 0;
        FIELDS(Duration, atkPercent, crit, AllyHP, healBoost, soloBuffRate, teamBuffRate, passiveAtk, passiveHp)
    };
    Params<Numbers> numbers_{*this};
    Phase works_{*this};

    void Help(EntityTower& tower) override {  // also without a cast
        if (!Newest() || &tower == &Tower()) return;
        Renew(tower, {.BuffName = "MoniliaPanaceaPassiveAtk", .Value1 = numbers_->passiveAtk * 100});
        Renew(tower, {.BuffName = "MoniliaPanaceaPassiveHp", .Value1 = numbers_->passiveHp * 100});
    }

    // Slimes of the same element strike harder, others live longer. Monilia has a share of all that it gives.
    void OnCast(EntityTower& caster, engine::Vec3) override {
        // Begun first, because Treat hands out its buffs through this phase.
        works_.Begin(numbers_->Duration);
        bool same = false, other = false;
        EachSlime([&](EntityTower& tower) {
            if (&tower == &caster) return;
            // The flags note who is there even if that slime goes untreated, since Monilia's own
            // treatment depends on them.
            const bool alike = tower.Element() == caster.Element();
            (alike ? same : other) = true;
            if (alike || Evolved()) Treat(tower, alike, !alike, 1);
        });
        const bool alone = !same && !other;
        const float share = alone && Evolved() ? numbers_->soloBuffRate : numbers_->teamBuffRate;
        // Has to follow the loop, which settles the flags. Monilia gets the attack buff in each
        // case. The health buff needs the evolved tier and either no team or somebody of another
        // element; with its own element alone around it, there is none.
        Treat(caster, true, (alone || other) && Evolved(), share);
    }
    void Treat(EntityTower& tower, bool stronger, bool healthier, float share) {
        if (stronger)
            works_.Give(tower, {.BuffName = "MoniliaPanaceaTeamBuff",
                                .Value1 = numbers_->atkPercent * share * 100,
                                .Duration = numbers_->Duration,
                                .Value2 = numbers_->crit * share});
        if (healthier)
            works_.Give(tower, {.BuffName = "MoniliaPanaceaDiffElementBuff",
                                .Value1 = numbers_->AllyHP * share * 100,
                                .Duration = numbers_->Duration,
                                .Value2 = numbers_->healBoost * share});
        works_.Give(tower, {.BuffName = "MoniliaPanacea"});
    }
};
REGISTER_PERK(PanaceaSkillHandler, Skill, 12901);

// Who has hay fever may shrink. Executioners may even become the small ones that they once were.
class DegenerationSkillHandler final : public Perk {
    struct Numbers {
        float probability = 0, atkReduce = 0, hpreduce = 0, sizeReduce = 0;
        FIELDS(probability, atkReduce, hpreduce, sizeReduce)
    };
    Params<Numbers> numbers_{*this};
    // One name serves the buff, the scale modifier and the test whether an enemy has shrunk
    // already.
    static constexpr const char* Shrunk = "MoniliaDegeneration";
    static constexpr float SmallOnesGrow = 1.3f;

public:
    // Called after each infection that took. A failed roll leaves no trace, so being infected
    // again gives another chance until the buff is there.
    void MayShrink(EntityEnemy& enemy) {
        const GameMode mode = Level().GetGameMode();
        const bool chapter = mode == GameMode::Normal || mode == GameMode::Hard || mode == GameMode::Hell;
        if (!chapter || enemy.IsBoss() || enemy.Combat().HaveBuff(Shrunk) || !Chance(numbers_->probability)) return;
        // Only an executioner at the evolved tier, but not the newest, is put off for Demote; the
        // others shrink at once.
        if (!enemy.IsExcutioner() || !Evolved() || Newest()) return Shrink(enemy);
        // Held by Ref and tested again inside, as the enemy may have died or gone before this
        // runs.
        After(0, [this, enemy = engine::Ref<EntityEnemy>(enemy)] {  // the shot that hit it still needs it
            const bool lives = enemy && !enemy->IsDead() && enemy->HP() > 0;
            // Where Demote has no small one to offer, the executioner is shrunk like the others.
            if (lives && !Demote(*enemy)) Shrink(*enemy);  // who marches on in its ice has fallen already
        });
    }

private:
    void Weaken(EntityEnemy& enemy) {  // for good, also when Monilia has fallen
        enemy.Combat().AddBuff({.BuffName = Shrunk,
                                .Value1 = numbers_->atkReduce * -100,
                                .Value2 = numbers_->hpreduce * -100,
                                .TakesHealth = !AgainstGiant()},
                               Actor());
    }
    void Shrink(EntityEnemy& enemy) {
        // A sizeReduce of 0.3 leaves 0.7 of the size. At 0 there is nothing to scale and at 1
        // nothing would be left to see, so in both cases only the weakening stays.
        const float size = 1 - std::clamp(numbers_->sizeReduce, 0.f, 1.f);
        Weaken(enemy);
        if (size > 0 && size < 1) enemy.Scales().ApplyScaleModifier(Shrunk, {size, size, size}, 0, ScaleMode::Multiply);
    }
    static const EnemyData* SmallOneOf(const EntityEnemy& enemy) {  // of the same family
        const int level = enemy.Data().EnemyLevel == 6 ? 2 : 1;
        const auto& all = GetData<DataEnemy>().GetAllEnemyData();
        // Dropping the last digit of the Id gives the family: 123 and 127 both belong to 12.
        const auto found = std::ranges::find_if(all, [&](const EnemyData& kind) {
            return kind.EnemyLevel == level && kind.Id / 10 == enemy.EnemyId() / 10;
        });
        return found == all.end() ? nullptr : &*found;
    }
    // Each false comes before the old enemy is touched, so the caller can still shrink it. It is
    // hidden only once the small one exists.
    bool Demote(EntityEnemy& enemy) {
        const EnemyData* kind = SmallOneOf(enemy);
        if (!kind || !enemy.Wave()) return false;
        const float health = enemy.HP();
        EnemyElement again = enemy.Element();  // who was raised still leaves nothing behind
        if (again.IsHideDropCoin && !again.IsSacrificeRevive && enemy.LeavesCoins())
            return false;  // its kind still does
        again.Enemy = kind;
        EntityEnemy* small = enemy.Wave()->CreateEnemy(std::move(again), enemy.GetNode().WorldPosition());
        if (!small) return false;
        small->belongWaveIndex = enemy.belongWaveIndex;
        enemy.Hide();
        // The small one starts with no more health than the big one had left: 500 against 300
        // loses 200, while 200 stays 200.
        if (small->HP() > health) small->Combat().CurrentHealth().Minus(small->HP() - health);
        Weaken(*small);
        const engine::Vec3 size = small->GetNode().Scale();
        // Override sets the size outright, so the present scale has to be multiplied in here;
        // depth stays as it is.
        small->Scales().ApplyScaleModifier(Shrunk, {size.x * SmallOnesGrow, size.y * SmallOnesGrow, size.z}, 0,
                                           ScaleMode::Override);
        small->ResetDamageBefore();
        small->UpdateHealth();
        return true;
    }
};
REGISTER_PERK(DegenerationSkillHandler, Skill, 12904);

// Infect is the one way in for hits, for deaths that splash and for spore bombs, so immunity and
// the chance to shrink are handled alike for them.
class HayFeverSkillHandler final : public Perk {
    struct Numbers {
        float atkPercent = 0, AllyHP = 0, Bossreduce = 0, duration1 = 0, moveSpeedReduce = 0, dodgeReduce = 0;
        float splashRate = 0;
        FIELDS(atkPercent, AllyHP, Bossreduce, duration1, moveSpeedReduce, dodgeReduce, splashRate)
    };
    Params<Numbers> numbers_{*this};
    static constexpr const char* Pollen = "MoniliaPollenInfection";
    static constexpr float Spreads = 2.5f;

public:
    void Infect(EntityEnemy& enemy) {
        // The buff is handed this function and may outlive the perk or the enemy; the Refs turn
        // such a call into 0.
        const auto itch = [us = engine::Ref<HayFeverSkillHandler>(this), whom = engine::Ref<EntityEnemy>(enemy)] {
            return us && whom && whom->HasCombat() ? us->Itch(*whom) : 0;
        };
        // The damage is not fixed at infection: a call of itch works it out from the numbers of
        // that moment, with a critical roll of its own.
        Give(enemy, {.BuffName = Pollen,
                     .Value1 = Itch(enemy),
                     .Duration = numbers_->duration1,
                     .Value2 = Evolved() ? numbers_->moveSpeedReduce * -100 : 0,
                     .Value3 = AtItsBest() ? numbers_->dodgeReduce * -100 : 0,
                     .Interval1 = 1,
                     .ValueCalculateAction1 = itch});
        if (!enemy.Combat().HaveBuff(Pollen)) return;  // some are immune
        if (auto* degeneration = Other<DegenerationSkillHandler>()) degeneration->MayShrink(enemy);
    }

private:
    Hears Whom() const override { return Hears::All; }
    // A critical raises only the part that goes by attack: 100 with a multiplier of 0.5 becomes
    // 150, and 40 from health stays 40, which makes 190.
    float Itch(EntityEnemy& enemy) {
        const float critical = SkillCritical() ? 1 + Tower().Combat().SkillCriticalMultiplier() : 1;
        return DamageTo(enemy, {.attack = numbers_->atkPercent}) * critical +
               DamageTo(enemy, {.maxHp = numbers_->AllyHP, .lessForBosses = numbers_->Bossreduce});
    }
    void OnHit(EntityTower& tower, EntityEnemy& enemy, DamageAction&) override {
        // Monilia's own hits infect at any tier; those of others only when it is evolved and they
        // carry the Panacea buff.
        const bool spreads = &tower == &Tower() || (Evolved() && tower.Combat().HaveBuff("MoniliaPanacea"));
        if (spreads && !enemy.IsDead()) Infect(enemy);
    }
    void OnEnemyDying(EntityEnemy& dying) override {
        // One roll decides for the whole death, not one for each neighbour.
        if (AtItsBest() && dying.Combat().HaveBuff(Pollen) && Chance(numbers_->splashRate))
            EachEnemy(Within(dying, Spreads), [this](EntityEnemy& enemy) { Infect(enemy); });
    }
};
REGISTER_PERK(HayFeverSkillHandler, Skill, 12902);

class SporeBombSkillHandler final : public Perk {  // who falls to Monilia may leave one behind
    struct Numbers {
        int number = 0;
        float probability = 0, atkPercent = 0, AllyHP = 0, Bossreduce = 0, damageincrease = 0, duration2 = 0;
        FIELDS(number, probability, atkPercent, AllyHP, Bossreduce, damageincrease, duration2)
    };
    Params<Numbers> numbers_{*this};
    static constexpr float BeforeGone = 0.2f, Reach = 1;

    void OnKill(EntityTower&, EntityEnemy& killed, DamageAction&) override {
        if (AgainstGiant() || !Chance(numbers_->probability)) return;
        // A DeadSpineTime of 1 waits 0.8 seconds; below 0.2 the floor makes it 0 instead of a
        // negative time.
        const float seconds = std::max(static_cast<float>(killed.Data().DeadSpineTime) - BeforeGone, 0.f);
        // The place is copied now, as the killed enemy may be gone when the wait is over.
        After(seconds, [this, place = killed.GetNode().WorldPosition()] {
            // Counted when the bomb is laid, not at the kill, so that deaths in quick succession
            // do not add up to more than number.
            if (static_cast<int>(Level().Allies().Zones<EntityMoniliaSporeBomb>().size()) < numbers_->number)
                Summon<EntityMoniliaSporeBomb>(place, {.harm = [this](engine::Vec3 at) { Burst(at); }});
        });
    }
    void Burst(engine::Vec3 at) {
        EachEnemy(Within(at, Reach), [this](EntityEnemy& enemy) {
            // The critical roll is made inside the loop, so each enemy in the burst has its own.
            Hit(enemy, {numbers_->atkPercent, numbers_->AllyHP, numbers_->Bossreduce}, SkillCritical());
            if (!Evolved() || enemy.IsDead()) return;
            Give(enemy, {.BuffName = "MoniliaSporeBombDamage",
                         .Value1 = -numbers_->damageincrease,
                         .Duration = numbers_->duration2});
            auto* fever = Other<HayFeverSkillHandler>();
            // Going through Infect, a burst can also lead to shrinking.
            if (fever && Newest()) fever->Infect(enemy);
        });
    }
};
REGISTER_PERK(SporeBombSkillHandler, Skill, 12903);

}  // namespace
}  // namespace kelvrax
