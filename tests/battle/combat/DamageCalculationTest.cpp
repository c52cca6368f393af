// The arithmetic of a hit, with numbers worked out by hand. Each line of a table adds one influence to those above it.
#include <doctest/doctest.h>

#include "../../data/tables/GameTables.h"
#include "Fight.h"
#include "battle/buffs/EffectDataDto.h"
#include "battle/buffs/StatusAbility.h"
#include "battle/combat/CombatTower.h"
#include "data/tables/enemies/EnemyData.h"
#include "engine/base/Clock.h"

using namespace kelvrax;
using enum AttributeType;

namespace {

// A tower whose answers a test sets directly. The defaults leave a hit as it is, so a table line
// changes just the fields it is about.
struct Gear final : CombatTower {
    float sets = 0, relics = 0, caster = 0, relicReduce = 0, avatar = 0, blocked = 0, aegis = 0;
    bool relicCritical = false;

    float GetSetDamageRatio(const CombatEntity&) override { return sets; }
    float GetRelicDamageRatio(CombatEntity&, DamageAction& hit) override {
        // Marks the hit while its damage ratio is being asked for, so the critical rate has to be
        // chosen after this call.
        if (relicCritical) hit.IsCritical = true;
        return relics;
    }
    float CasterSetDamagePercent() override { return caster; }
    float GetRelicDamageReduce(const CombatEntity&) override { return relicReduce; }
    float getImmortalAvatarDamage() override { return avatar; }
    bool GetDamageAfterBlock(float& damage) override {
        damage -= blocked;
        return blocked > 0;
    }
    // The result is what gets taken off the damage, not what remains: at the default of 0 the hit
    // stays whole.
    float GetActive2Damage(float damage) override { return damage * aegis; }
};

// A fight in which the hero wears the gear above and has the element fire. Tests fill in the shot
// and the gear first and then call Shoot or BeHit, which return the finished hit for its values to
// be read.
struct Exchange : Fight {
    BulletAttribute shot;
    Gear gear;

    Exchange() {
        LoadGameTables();
        hero.SetTowerData(EnumTowerId::None, &gear, EnumElement::Fire);
    }
    DamageActionEx Shoot() {
        // The shot is copied into a new record for every call, because a hit uses its record up.
        hero.BulletAttributeCompoent.AddBulletAttribute({7, 0}, std::make_shared<BulletAttribute>(shot));
        auto hit = DamageActionEx::Create(&hero, &enemy, ShotId{7, 0});
        hit.ApplyDamage();
        return hit;
    }
    DamageActionEx BeHit() {
        auto hit = DamageActionEx::Create(&enemy, &hero, AttackTargetType::PrimaryTarget);
        hit.ApplyDamage();
        return hit;
    }
};

struct Line {
    const char* adds;
    std::function<void(Exchange&)> influence;
    float done;
};
template <std::size_t Count, class Hit>
void Check(const Line (&lines)[Count], Hit hit) {
    for (std::size_t last = 0; last < Count; ++last) {
        CAPTURE(lines[last].adds);
        Exchange exchange;
        for (std::size_t i = 0; i <= last; ++i) lines[i].influence(exchange);
        CHECK((exchange.*hit)().DamageValue == doctest::Approx(lines[last].done));
    }
}

}  // namespace

TEST_CASE("A shot goes through what the hero, its gear and the enemy make of it") {
    const Line lines[] = {
        {"two parts, twice over",
         [](Exchange& e) {
             // 2 * (40 + 10 + 50) = 200. The next two lines are factors of their own: 200 * 0.75 =
             // 150 and 150 * 0.8 = 120.
             e.shot.multiple = 2;
             e.shot.damage = 40;
             e.shot.rangeDamage = 10;
             e.shot.doubleAttackDamage = 50;
         },
         200},
        {"exhaustion", [](Exchange& e) { e.Set(e.hero, Exhaust, 0.25f); }, 150},
        {"avoidance", [](Exchange& e) { e.Set(e.enemy, AvoRate, 0.2f); }, 120},
        {"more of it behind a shield",
         [](Exchange& e) {
             // Without a shield value the extra avoidance would do nothing. It multiplies: 120 *
             // 0.75 = 90. The two resistances below are separate factors as well, 1 - 0.5 and 1 -
             // (-1), so the second undoes the first.
             e.Set(e.enemy, ShieldValue, 1000);
             e.Set(e.enemy, ExtraShieldDamageAvo, 0.25f);
         },
         90},
        {"resistance", [](Exchange& e) { e.Set(e.enemy, ExtraDamageResistance, 0.5f); }, 45},
        {"a skill that weakens its caster", [](Exchange& e) { e.Set(e.enemy, ExtraDamageResistanceSefSkill, -1); }, 90},
        {"what the hero adds to all hits", [](Exchange& e) { e.hero.addDamageRate = 0.75f; }, 157.5f},
        {"… and to those on elites",
         [](Exchange& e) {
             // The rates of the hero are summed before they multiply: 90 * (1 + 0.75 + 0.25) =
             // 180. The rate for ordinary enemies is set to 9 to show that an elite doesn't get
             // it. Sets, relics and the final rate join the same sum: 90 * (1 + 1 + 0.5 + 0.5) =
             // 270, then 90 * 4 = 360.
             e.enemy.monsterType = "Elite";
             e.hero.addEliteDamageRate = 0.25f;
             e.hero.addOrdinaryDamageRate = 9;
         },
         180},
        {"sets and relics", [](Exchange& e) { e.gear.sets = e.gear.relics = 0.5f; }, 270},
        {"the final rate, beside these", [](Exchange& e) { e.Set(e.hero, ExtraDamageRate, 1); }, 360},
        {"a critical",
         [](Exchange& e) {
             // The critical rate is a plain factor, 360 * 2 = 720, and the rate for other hits
             // must not count. What the set adds multiplies that rate, 720 * 1.5 = 1080, where a
             // sum of 2.5 would give 900.
             e.shot.critical = true;
             e.Set(e.hero, CriticalDamageFinalRate, 2);
             e.Set(e.hero, NoCriticalDamageFinalRate, 9);
         },
         720},
        {"… that a set strengthens", [](Exchange& e) { e.shot.criticalDamageByEquipSet = 0.5f; }, 1080},
        {"… and the enemy weakens", [](Exchange& e) { e.Set(e.enemy, CriticalDamageFinalRateBySelf, 0.5f); }, 540},
        {"what the enemy suffers more", [](Exchange& e) { e.Set(e.enemy, SelfDamageRate, 0.5f); }, 810},
        {"elements",
         [](Exchange& e) {
             // Fire has the advantage over earth: 810 * 1.5 = 1215. The rates that follow multiply
             // one after another, by 1.2 and by 1.5; the plain factor after them is 2 itself and
             // not 1 + 2.
             CombatContext::ElementRelationHandler().SetElementRelationConfig("field", {.AdvantageMultiplier = 0.5f});
             e.enemy.ElementType = EnumElement::Earth;
         },
         1215},
        {"a weakness for fire", [](Exchange& e) { e.Set(e.enemy, FireElementDamageTakenRate, 0.2f); }, 1458},
        {"one for attacks", [](Exchange& e) { e.Set(e.enemy, ExtraSelfDamageRate, 0.5f); }, 2187},
        {"a plain factor", [](Exchange& e) { e.hero.addDamageRateProject = 2; }, 4374},
        {"the last rate", [](Exchange& e) { e.hero.addLastDamageRateChloris = 0.5f; }, 6561},
        {"what is added after all factors",
         [](Exchange& e) {
             // The 39 are added once, 6561 + 39, although the shot counts twice. The passive
             // damage of 5 is doubled by the multiple and gives 10.
             e.shot.needSSWaterAOERangeDamage = true;
             e.hero.addOtherDamage = 39;
         },
         6600},
        {"… as a passive skill's damage", [](Exchange& e) { e.shot.passiveSkillDamage = 5; }, 6610},
    };
    Check(lines, &Exchange::Shoot);
}

TEST_CASE("An attack on a hero goes through what protects it") {
    const Line lines[] = {
        {"nothing", [](Exchange& e) { e.enemy.FortressAttribute = {.damage = 800}; }, 800},
        {"relics", [](Exchange& e) { e.gear.relicReduce = 0.5f; }, 400},
        {"elements",
         [](Exchange& e) {
             // 400 * (1 + 0.5) = 600. The two lines below change this same sum and are no factors
             // of their own: 400 * (1 + 0.5 - 0.2) = 520, then 400 * (1 + 0.5 - 0.2 - 0.1) = 480.
             CombatContext::ElementRelationHandler().SetElementRelationConfig("field", {.AdvantageMultiplier = 0.5f},
                                                                              false);
             e.enemy.ElementType = EnumElement::Water;
         },
         600},
        {"less of one element, beside that",
         [](Exchange&) {
             CombatContext::ElementRelationHandler().SetSlimeElementDamageReductionRates("field",
                                                                                         {{EnumElement::Water, 0.2f}});
         },
         520},
        {"less from afar, beside both",
         [](Exchange& e) {
             e.enemy.IsRangedUnit = true;
             e.hero.RangeUnitDamageReductionRate = -0.1f;
         },
         480},
        {"an immortal avatar", [](Exchange& e) { e.gear.avatar = 0.5f; }, 240},
        {"a block", [](Exchange& e) { e.gear.blocked = 40; }, 200},
        {"an aegis", [](Exchange& e) { e.gear.aegis = 0.5f; }, 100},
        {"a panda, who keeps most of the hit points",
         [](Exchange& e) {
             // Of 1000 hit points 950 are kept, so 50 of the 100 get through. The block before it
             // is a plain subtraction, 240 - 40, and comes before the aegis halves the rest.
             e.hero.pandaProtectionRate = 0.95f;
             // If the buff were refused, the line would check nothing about it, so the test ends
             // here in that case.
             REQUIRE(e.hero.AddBuff({.BuffName = "PandaProtection"}));
         },
         50},
    };
    Check(lines, &Exchange::BeHit);

    Exchange exchange;
    exchange.gear.avatar = 0.25f;
    exchange.enemy.FortressAttribute = {.damage = 400, .damageToHealthData = DamageToHealthData{0.5f}};
    // The hero needs room to be healed. The avatar lets a quarter of 400 through now, and half of
    // those 100 comes back: 500 + 50 - 100. The permanent value keeps the full 400.
    exchange.hero.CurrentHealth().Minus(500);
    CHECK(exchange.BeHit().DamageValuePermanent == 400);
    CHECK(exchange.HealthOf(exchange.hero) == 450);  // 50 back, 100 lost
}

TEST_CASE("What an immortal avatar has put off hurts later, and by nothing less") {
    Exchange exchange;
    CombatEntity& hero = exchange.hero;
    exchange.Set(hero, AvoRate, 0.5f);
    // Both hits fall on the same hero, so the second starts at 960. The avatar's 40 ignore the
    // avoidance of 0.5, while the burn is halved to 20.
    for (const auto& [name, left] : {std::pair("PermanentImmortalAvatar", 960.f), std::pair("BurnDamage", 940.f)}) {
        StatusAbility& status = *hero.AttachStatus(*GetData<DataStatusConfig>().GetData(name));
        DamageActionEx hit(&exchange.enemy, &hero);
        hit.DamageSource = DamageSource::Buff;
        hit.Effect = DamageOfEffect{.Value = 40, .Status = &status};
        hit.ApplyDamage();
        CHECK(exchange.HealthOf(hero) == left);
    }
}

TEST_CASE("Odd resistances, and criticals that grow") {
    // Builds a new exchange with a shot of 100 for every call, so the cases here don't add up as
    // those of the tables do.
    const auto hitAfter = [](const std::function<void(Exchange&)>& prepare) {
        Exchange exchange;
        exchange.shot.damage = 100;
        prepare(exchange);
        return exchange.Shoot().DamageValue;
    };
    // Below zero, it still counts against what is added.
    CHECK(hitAfter([](Exchange& e) {
              // 100 * (1 - 1.2) = -20, and -20 + 50 = 30. If the product stopped at zero, this
              // would be 50.
              e.Set(e.enemy, ExtraDamageResistanceSefSkill, 1.2f);
              e.shot.passiveSkillDamage = 50;
          }) == doctest::Approx(30));
    // The buff cancels up to 0.3 of avoidance: 0.2 vanishes, 0.5 leaves 0.2, and a negative rate
    // stays as it is.
    for (const auto& [avoided, done] : {std::pair(0.2f, 100.f), std::pair(0.5f, 80.f), std::pair(-0.3f, 130.f)})
        CHECK(hitAfter([avoided = avoided](Exchange& e) {
                  e.Set(e.enemy, AvoRate, avoided);
                  e.hero.AddBuff({.BuffName = "WorldEffect20IgnoreDamageReduce"});
              }) == doctest::Approx(done));
    // The 0.3 is taken from the armour alone. With 0.2 the armour is gone and the 0.08 still
    // counts, giving 108; taken from the sum of 0.12 it would give 100. With 0.5 it is 0.5 - 0.3 -
    // 0.08 = 0.12, hence 88.
    for (const auto& [avoided, done] : {std::pair(0.2f, 108.f), std::pair(0.5f, 88.f)})  // it was made vulnerable
        CHECK(hitAfter([avoided = avoided](Exchange& e) {
                  e.enemy.AddBuff({.BuffName = "WorldEffect20TreeArmor", .Value1 = avoided});
                  e.enemy.AddBuff({.BuffName = "DevilGunBreak", .Value1 = -0.08f});
                  e.hero.AddBuff({.BuffName = "WorldEffect20IgnoreDamageReduce"});
              }) == doctest::Approx(done));
    // Whole seconds count, 20 * 0.01 = 0.2, and the bonus ends at 0.5, where 80 seconds would give
    // 0.8. The extra half second keeps the time the test itself takes from reaching the next whole
    // one.
    for (const auto& [seconds, done] : {std::pair(20.5, 120.f), std::pair(80.5, 150.f)})
        CHECK(hitAfter([seconds = seconds](Exchange& e) {
                  e.shot.critical = e.shot.needCriticalDamageByTime = true;
                  e.shot.criticalDamageByTimeRate = 0.01f;
                  e.shot.criticalDamageByTimeMaxRate = 0.5f;
                  e.enemy.firstReceiveDamageTime = engine::Clock::Now() - seconds;
              }) == doctest::Approx(done));
    CHECK(hitAfter([](Exchange& e) {
              e.gear.relicCritical = true;
              e.Set(e.hero, CriticalDamageFinalRate, 2);
          }) == 200);
}

TEST_CASE("Skills and what burns on count what their caster brings along") {
    Exchange exchange;
    CombatEntity &hero = exchange.hero, &enemy = exchange.enemy;
    exchange.gear.caster = 0.5f;
    exchange.Set(hero, ExtraDamageRate, 0.5f);
    exchange.Set(hero, SkillCriticalMultiplier, 1);
    exchange.Set(hero, PoisonDamageRate, 3);
    // With true as the last argument the hit does double: 30 against 15.
    CHECK(DamageActionEx::Create(&hero, &enemy, 10.f, true).ApplyDamage() == 30);
    CHECK(DamageActionEx::Create(&hero, &enemy, 10.f, false).ApplyDamage() == 15);

    hero.skillCriticalStrike = true;
    // Both rates of 0.5 count for a skill, as a sum: 10 * (1 + 0.5 + 0.5) = 20. The critical
    // strike doubles this for skill 1001, but not for 4007.
    for (const auto& [skill, done] : {std::pair(1001, 40.f), std::pair(4007, 20.f)}) {
        DamageAction hit(&hero, &enemy);
        hit.DamageSource = DamageSource::Skill;
        hit.Effect = DamageOfEffect{.Value = 10, .SkillId = skill};
        CHECK(hit.ApplyDamage() == done);
    }

    EffectDataDto tick{.EffectId = 12, .Source = hero, .Owner = &enemy, .Value = 10};
    CHECK(DamageActionEx::Create(DamageSource::NewBuff, tick).ApplyDamage() == 15);
    // The same tick is changed step by step. As a skill effect it gets the second rate of 0.5 too,
    // 20 instead of 15; as poison it is then multiplied by 3.
    tick.IsSkillEffect = true;
    CHECK(DamageActionEx::Create(DamageSource::NewBuff, tick).ApplyDamage() == 20);
    tick.EffectId = EffectDataDto::Poison;
    CHECK(DamageActionEx::Create(DamageSource::NewBuff, tick).ApplyDamage() == 60);
}

TEST_CASE("A shot says what area damage it brings along, also one that kills at once") {
    struct Case {
        RangeDamageType type;
        std::function<void(BulletAttribute&)> prepare;
    };
    const Case cases[] = {
        {RangeDamageType::SSWynne,
         [](BulletAttribute& shot) {
             shot.needDianRangeDamage = true;
             shot.dianRangeDamageValue = 30;
         }},
        {RangeDamageType::SSWater,
         [](BulletAttribute& shot) {
             shot.needSSWaterAOERangeDamage = true;
             shot.aoeRangeDamageValue = 30;
         }},
        {RangeDamageType::SSJack,
         [](BulletAttribute& shot) {
             shot.needSSJackAOERangeDamage = true;
             shot.aoeSSJackRangeDamage = 30;
         }},
    };
    for (const Case& c : cases)
        for (const bool kills : {false, true}) {
            Exchange exchange;
            exchange.shot.multiple = 2;
            exchange.shot.damage = 100;
            exchange.shot.deadHit = kills;
            c.prepare(exchange.shot);
            // The multiple counts for the area damage, 2 * 30, while the 100 of the shot itself
            // doesn't. An instant kill must not put its own huge value in the place of this.
            CHECK(exchange.Shoot().RangeDamage(c.type) == 60);
        }
}
