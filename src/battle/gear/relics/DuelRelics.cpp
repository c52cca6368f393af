// Stargazing Ritual and Alchemical Experiment: four relics and a set each, which do the same, the ones in guild wars,
// the others in the arena.
#include <cmath>

#include "battle/combat/CombatContext.h"
#include "battle/combat/CureAction.h"
#include "battle/combat/DamageAction.h"
#include "battle/controls/TowerControl.h"
#include "battle/duel/DuelPerk.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/gear/RelicRows.h"
#include "battle/records/BulletAttribute.h"

namespace kelvrax {

// Gives out the config of the battle's area itself, not a copy. What one relic writes there is
// what the next one reads, so the order in which they start matters. It can be null, and the
// callers check for that.
ElementRelationConfig* DuelPerk::Elements() const {
    return CombatContext::ElementRelationHandler().GetElementRelationConfig(Level().BattleAreaName(), true);
}

namespace {

// The variable exists for its initialiser, which registers the source when the program starts.
const bool ofRival = Perks::AddSource([](EntityTower& tower, std::vector<PerkRow>& rows) {
    const auto* side = dynamic_cast<const DuelSide*>(&tower.Level());
    // The main hero alone carries the rival's relics. If the others did too, their effects would
    // come several times. Battles that are not duels add nothing.
    if (!side || &tower != side->Towers().MainEntityTower()) return;
    std::vector<PerkRow> theirs = RelicRowsOf(side->Rival().Owner().LoadoutOf(0));
    // The shift keeps the rival's copy apart from our own: 202001 is WeatherRelic, which helps us,
    // and OnRival + 202001 is WeatherCurse, which harms us.
    for (PerkRow& relic : theirs) relic.id += DuelPerk::OnRival;
    rows.insert(rows.begin(), theirs.begin(), theirs.end());  // first: our own make the best of it
});

// Whatever is not marked as long range counts as melee, also for the relics below that ask this.
bool IsFar(const CombatEntity& monster) {
    return monster.monsterRangeType == "LongRange";
}

// ---- weather, and elements whose order is reversed

class WeatherCurse final : public DuelPerk {
    struct Numbers {
        float weakIncrease = 0;
        FIELDS(weakIncrease)
    };
    Params<Numbers> numbers_{*this, 15};

    void OnStart() override {
        ElementRelationConfig* now = Elements();
        if (!Cursed() || !now || !now->ReverseElementRelation) return;
        // Stores the distance from the base, enlarged, in place of the multiplier: with a base of
        // 1, a multiplier of 0.75 and an increase of 0.2, it becomes 0.25 * 1.2 = 0.3.
        // WeatherRelic must know of this change of meaning, or it would subtract again.
        now->DisadvantageMultiplier =
            (now->BaseDisadvantageMultiplier - now->DisadvantageMultiplier) * (1 + numbers_->weakIncrease);
    }
    void OnWeather(float&, float& weaker) override {
        if (Cursed() && Weather() != EnumWeather::Aurora) weaker *= 1 + numbers_->weakIncrease;
    }

public:
    // Public because WeatherRelic asks it whether the subtraction in OnStart has been done. The
    // two have to keep the same conditions: a curse with an increase of 0 changes nothing and must
    // not claim that it did.
    bool Cursed() const { return Counts() && numbers_->weakIncrease > 0; }
};
REGISTER_PERK(WeatherCurse, Relic, DuelPerk::OnRival + 202001);
REGISTER_PERK(WeatherCurse, Relic, DuelPerk::OnRival + 203001);

class WeatherRelic final : public DuelPerk {  // InsightMirror, OminousMask
    struct Boost {
        float damage = 0;
        FIELDS(damage)
    };
    struct Clouds {
        float damageIncrease = 0;
        FIELDS(damageIncrease)
    };
    struct Shelter {
        float weakReduce = 0;
        FIELDS(weakReduce)
    };
    Params<Boost> boost_{*this};
    Params<Clouds> clouds_{*this, 5};
    Params<Shelter> shelter_{*this, 10};

    void OnStart() override {
        ElementRelationConfig* now = Elements();
        if (!Counts() || !now || !now->ReverseElementRelation) return;
        if (boost_->damage > 0) {
            // Only the part beyond the base grows: with a base of 1, a multiplier of 1.5 and a
            // boost of 0.2, it becomes 1 + 0.5 * 1.2 = 1.6. The special multiplier below grows as
            // a whole, from 1.5 to 1.8.
            now->AdvantageMultiplier = now->BaseAdvantageMultiplier +
                                       (now->AdvantageMultiplier - now->BaseAdvantageMultiplier) * (1 + boost_->damage);
            now->SpecialElementMultiplier *= 1 + boost_->damage;
        }
        // Without shelter the disadvantage is left as it was found, whether a curse has changed it
        // or not.
        if (shelter_->weakReduce <= 0) return;
        // The subtraction may happen once. From a base of 1 and a multiplier of 0.75 it gives
        // 0.25; after a curse the value is already 0.3, and subtracting again would make it 0.7. A
        // shelter of 0.1 then turns 0.3 into 0.27.
        const auto* curse = Other<WeatherCurse>();
        if (!curse || !curse->Cursed())  // which has done this already
            now->DisadvantageMultiplier = now->BaseDisadvantageMultiplier - now->DisadvantageMultiplier;
        now->DisadvantageMultiplier *= 1 - shelter_->weakReduce;
    }
    // Scales both sides in place: a boost of 0.2 turns 0.5 into 0.6 for the stronger, and a
    // shelter of 0.1 turns 0.3 into 0.27 for the weaker. Under Aurora both stay as they are.
    void OnWeather(float& stronger, float& weaker) override {
        if (!Counts() || Weather() == EnumWeather::Aurora) return;
        stronger *= 1 + boost_->damage;
        weaker *= 1 - shelter_->weakReduce;
    }
    float BeforeHit(EntityTower&, CombatEntity&, DamageAction&) override {
        return Counts() && Weather() == EnumWeather::Cloudy ? clouds_->damageIncrease : 0;
    }
};
REGISTER_PERK(WeatherRelic, Relic, 202001);
REGISTER_PERK(WeatherRelic, Relic, 203001);

// ---- what they impose on the rival

class StarlightBrooch final : public DuelPerk {  // the enemies here are stronger
    struct MeleeHealth {
        float enemyMeleeHp = 0;
        FIELDS(enemyMeleeHp)
    };
    struct RangedHealth {
        float enemyRangedHp = 0;
        FIELDS(enemyRangedHp)
    };
    struct MeleeAttack {
        float enemyMeleeAtk = 0;
        FIELDS(enemyMeleeAtk)
    };
    struct RangedAttack {
        float enemyRangedAtk = 0;
        FIELDS(enemyRangedAtk)
    };
    Params<MeleeHealth> meleeHealth_{*this};
    Params<RangedHealth> rangedHealth_{*this, 5};
    Params<MeleeAttack> meleeAttack_{*this, 10};
    Params<RangedAttack> rangedAttack_{*this, 15};

    void OnStart() override {
        if (!Counts()) return;
        // The values are worked out for each enemy by make, since melee and ranged ones draw on
        // different rows. Shares become percentages, 0.15 being 15, and the health share fills two
        // values.
        Lend({.buff = {.BuffName = "GuildWarStarlightBroochEnemyBuff"}, .make = [this](EntityEnemy& enemy) {
                  const bool far = IsFar(enemy.Combat());
                  const float health = far ? rangedHealth_->enemyRangedHp : meleeHealth_->enemyMeleeHp;
                  const float attack = far ? rangedAttack_->enemyRangedAtk : meleeAttack_->enemyMeleeAtk;
                  return StatusConfigDto{.BuffName = "GuildWarStarlightBroochEnemyBuff",
                                         .Value1 = attack * 100,
                                         .Value2 = health * 100,
                                         .Value3 = health * 100};
              }});
    }
};
REGISTER_PERK(StarlightBrooch, Relic, DuelPerk::OnRival + 202002);

class SpiritInfusionElixir final : public DuelPerk {  // our heroes hit less hard, and suffer more
    struct Melee {
        float reduceMeleeDamage = 0;
        FIELDS(reduceMeleeDamage)
    };
    struct Ranged {
        float reduceRangedDamage = 0;
        FIELDS(reduceRangedDamage)
    };
    struct MeleeTaken {
        float increaseMeleeTaken = 0;
        FIELDS(increaseMeleeTaken)
    };
    struct RangedTaken {
        float increaseRangedTaken = 0;
        FIELDS(increaseRangedTaken)
    };
    Params<Melee> melee_{*this};
    Params<Ranged> ranged_{*this, 5};
    Params<MeleeTaken> meleeTaken_{*this, 10};
    Params<RangedTaken> rangedTaken_{*this, 15};

    // A negative share lowers the damage: 0.1 in the row returns -0.1. The kind of enemy that is
    // hit decides which row applies, not the hero who hits.
    float BeforeHit(EntityTower&, CombatEntity& whom, DamageAction&) override {
        if (!Counts()) return 0;
        return IsFar(whom) ? -ranged_->reduceRangedDamage : -melee_->reduceMeleeDamage;
    }
    // Here a negative reduction means more damage taken. Harm that doesn't come from a monster is
    // left alone.
    float DamageReduce(EntityTower&, const CombatEntity& creator) override {
        if (!Counts() || !creator.IsMonster()) return 0;
        return IsFar(creator) ? -rangedTaken_->increaseRangedTaken : -meleeTaken_->increaseMeleeTaken;
    }
};
REGISTER_PERK(SpiritInfusionElixir, Relic, DuelPerk::OnRival + 203002);

// ---- the more enemies stand here, the better

class SoulDevouringCrucible final : public DuelPerk {  // and BookOfProphecy
    struct Execute {
        float executeChance = 0;
        FIELDS(executeChance)
    };
    struct Speed {
        float attackSpeed = 0, duration = 0;
        FIELDS(attackSpeed, duration)
    };
    struct Healing {
        float healBoost = 0;
        FIELDS(healBoost)
    };
    struct Cure {
        float recoverHp = 0;
        FIELDS(recoverHp)
    };
    Params<Execute> execute_{*this};
    Params<Speed> speed_{*this, 5};
    Params<Healing> healing_{*this, 10};
    Params<Cure> cure_{*this, 15};
    Phase crowded_{*this};
    static constexpr float Pace = 0.1f;

    // The crucible acts in all battles, as far as there is a rival to count against.
    bool Acts() const { return Row().id == 203003 || Counts(); }

    void OnStart() override {
        // Count uses Side() without a test, so the timer must not start outside a duel.
        if (Side() && Acts()) Every(Pace, [this] { Count(); });
    }
    void Count() {
        // More means strictly more: with 5 enemies on both sides the phase ends or doesn't begin.
        const bool more = Side()->EnemiesAlive() > Side()->Rival().EnemiesAlive();
        // Looked at ten times a second, but acted on only when the balance tips. Otherwise the
        // boost would be given again at each look.
        if (more == crowded_.Running()) return;
        if (!more) return crowded_.End();
        crowded_.Begin();
        if (healing_->healBoost > 0)
            EachSlime([this](EntityTower& tower) {
                crowded_.Give(tower, {.BuffName = "SoulDevouringCrucibleCureBoost", .Value1 = healing_->healBoost});
            });
    }
    void OnBullet(EntityTower&, EntityEnemy&, BulletAttribute& bullet) override {
        // Only the main bullet of a shot may execute, and one that kills at once needs no chance.
        // The chance is tried last, so it isn't wasted on bullets that don't qualify.
        if (crowded_.Running() && bullet.isMainBullet && !bullet.KillsAtOnce() && Chance(execute_->executeChance))
            bullet.deadHit = true;
    }
    void OnKill(EntityTower& tower, EntityEnemy&, DamageAction& hit) override {
        // Rewards follow the way of dying, not the phase: an execution that lands after the crowd
        // has thinned still counts. Speed and cure are independent, and either may be missing.
        if (!Acts() || hit.HurtType != EnumAttackEnemy::DEADHIT) return;
        if (speed_->attackSpeed > 0 && speed_->duration > 0)
            Renew(tower, {.BuffName = "SoulDevouringCrucibleAttackSpeed",
                          .Value1 = speed_->attackSpeed * 100,
                          .Duration = speed_->duration});
        if (cure_->recoverHp > 0)
            CureAction(&tower.Combat(), &tower.Combat(), tower.MaxHp() * cure_->recoverHp).ApplyCure();
    }
};
REGISTER_PERK(SoulDevouringCrucible, Relic, 202003);
REGISTER_PERK(SoulDevouringCrucible, Relic, 203003);

// ---- one more wish, and elements

class PhilosopherStone final : public DuelPerk {  // and AstralCompass
    struct LastStand {
        float continuationDuration = 0;
        FIELDS(continuationDuration)
    };
    struct Advantage {
        float advantageBonus = 0;
        FIELDS(advantageBonus)
    };
    struct Disadvantage {
        float disadvantageReduce = 0;
        FIELDS(disadvantageReduce)
    };
    struct Neutral {
        float finalDamage = 0;
        FIELDS(finalDamage)
    };
    Params<LastStand> stand_{*this};
    Params<Advantage> advantage_{*this, 5};
    Params<Disadvantage> disadvantage_{*this, 10};
    Params<Neutral> neutral_{*this, 15};
    // Left comes first and so has the value 0, which makes a zeroed entry a hero who still has its
    // wish.
    enum class Wish { Left, Now, Used };
    PerTower<Wish> wishes_;

    void OnStart() override {
        ElementRelationConfig* now = Elements();
        if (!Counts() || !now) return;
        // These are plain additions to the shared config, not factors: a bonus of 0.1 turns 1.5
        // into 1.6. The disadvantage stops at 0, so a large reduction can't turn it negative.
        now->AdvantageMultiplier += advantage_->advantageBonus;
        now->DisadvantageMultiplier = std::max(now->DisadvantageMultiplier - disadvantage_->disadvantageReduce, 0.f);
    }
    float BeforeHit(EntityTower& tower, CombatEntity& whom, DamageAction&) override {
        if (!Counts()) return 0;
        const float rate = CombatContext::ElementRelationHandler().GetElementRelationMultiplier(
            Level().BattleAreaName(), tower.Combat().ElementType, whom.ElementType, true);
        // A rate of exactly 0 is taken as neither advantage nor disadvantage, and the bonus is for
        // that case alone.
        return rate == 0 ? neutral_->finalDamage : 0;
    }

    int RescueTurn() const override { return 4; }
    bool Rescue(EntityTower& tower) override {  // it fights on for a moment, and falls then
        if (tower.IsSeal || !Counts() || stand_->continuationDuration <= 0) return false;
        Wish& wish = wishes_[tower];
        // While the wish runs, further deadly blows are refused with true and don't start it
        // again. Once it is used, the answer is false and the hero falls.
        if (wish != Wish::Left) return wish == Wish::Now;
        wish = Wish::Now;
        LeaveOne(tower);
        // Scaled by the clock's speed: 3 seconds at double speed are entered as 6.
        const float seconds = stand_->continuationDuration * engine::Clock::Speed();  // of the duel's clock
        Give(tower, {.BuffName = "StargazingBattleContinuation", .Duration = seconds},
             [this, tower = engine::Ref<EntityTower>(tower)] {
                 // The hero may have died or be gone by the time the buff ends.
                 if (!tower || tower->IsDead()) return;
                 // Has to come before OnDead. As long as the wish stands at Now, Rescue would
                 // answer true and keep the hero from falling.
                 wishes_[*tower] = Wish::Used;
                 tower->Combat().Attributes()->HealthPoint().SetBase(0);
                 tower->OnDead(false);
             });
        return true;
    }
    static void LeaveOne(EntityTower& tower) {
        tower.Combat().Attributes()->HealthPoint().SetBase(1);
        tower.Combat().Attributes()->ShieldValue().SetBase(0);
    }
    void OnCure(EntityTower& tower, float) override {  // nothing helps it any more
        // Asks with Find, which gives null for a hero with no entry. Such heroes, and those whose
        // wish is not running, keep their healing.
        const Wish* wish = wishes_.Find(tower);
        if (wish && *wish == Wish::Now) LeaveOne(tower);
    }
};
REGISTER_PERK(PhilosopherStone, Relic, 202004);
REGISTER_PERK(PhilosopherStone, Relic, 203004);

// ---- the sets

class ConvertedUnits final : public DuelPerk {
    struct Numbers {
        float enemyLevelUpChance = 0, enemyExtraLevels = 0, allyLevelUpChance = 0, allyReduceLevels = 0;
        FIELDS(enemyLevelUpChance, enemyExtraLevels, allyLevelUpChance, allyReduceLevels)
    };
    Params<Numbers> numbers_{*this};

    // Returns the levels to add, negative when some are taken off. The reduction is tried first
    // and excludes the other: with chances of 0.3 and 0.2, levels drop in 30 of 100 cases and rise
    // in 0.7 * 0.2, that is 14. Fractions are cut off, so 1.9 levels count as 1.
    int LevelChange() override {
        if (numbers_->allyReduceLevels > 0 && Chance(numbers_->allyLevelUpChance))
            return -static_cast<int>(numbers_->allyReduceLevels);
        const int more = static_cast<int>(numbers_->enemyExtraLevels);
        return more > 0 && Chance(numbers_->enemyLevelUpChance) ? more : 0;
    }
};
REGISTER_PERK(ConvertedUnits, RelicSet, 202);
REGISTER_PERK(ConvertedUnits, RelicSet, 203);

}  // namespace
}  // namespace kelvrax
