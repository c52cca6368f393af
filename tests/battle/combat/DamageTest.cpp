/*
 * Checks what becomes of a hit from its creation to the health of both sides, including dodges,
 * reflected damage, deaths and values that are no numbers. Most tests build a fight, set
 * attributes or fields on the fighters, apply one damage action and compare its result with the
 * health that is left. Fighters start with 1000 hit points, which the expected numbers rely on.
 * The random seed and the training flag are shared by the process, so the tests that need them set
 * them themselves.
 */
#include <doctest/doctest.h>

#include <limits>

#include "Fight.h"
#include "battle/combat/CombatTower.h"
#include "battle/combat/CureAction.h"
#include "battle/combat/DamageAction4Splash.h"
#include "battle/statistics/BattleStatistics.h"
#include "data/tables/enemies/EnemyData.h"
#include "engine/base/Random.h"

using namespace kelvrax;
using enum AttributeType;

TEST_CASE("what both sides bring along changes a hit of 100") {
    struct Case {
        const char* what;
        std::function<void(Fight&)> prepare;
        float done;
    };
    // Each case stands alone on a new fight. Avoidance or resistance above 1 ends at zero, so that
    // a hit never heals. For the elite the rates are summed, 100 * (1 + 0.5 + 0.25) = 175, and the
    // 9 for ordinary enemies must stay out.
    const Case cases[] = {
        {"nothing", [](Fight&) {}, 100},
        {"an exhausted attacker", [](Fight& f) { f.Set(f.hero, Exhaust, 0.25f); }, 75},
        {"a target that avoids a fifth", [](Fight& f) { f.Set(f.enemy, AvoRate, 0.2f); }, 80},
        {"avoidance above everything", [](Fight& f) { f.Set(f.enemy, AvoRate, 1.5f); }, 0},
        {"resistance above everything", [](Fight& f) { f.Set(f.enemy, ExtraDamageResistance, 1.2f); }, 0},
        {"less behind a shield, and there is none", [](Fight& f) { f.Set(f.enemy, ExtraShieldDamageAvo, 0.5f); }, 100},
        {"more damage to elites",
         [](Fight& f) {
             f.enemy.monsterType = "Elite";
             f.hero.addEliteDamageRate = 0.5f;
             f.hero.addOrdinaryDamageRate = 9;
             f.Set(f.hero, ExtraDamageRate, 0.25f);
         },
         175},
        {"hits that are no criticals do half", [](Fight& f) { f.Set(f.hero, NoCriticalDamageFinalRate, 0.5f); }, 50},
        {"an element that beats the other",
         [](Fight& f) {
             CombatContext::ElementRelationHandler().SetElementRelationConfig("field", {.AdvantageMultiplier = 0.3f});
             f.hero.ElementType = EnumElement::Water;
             f.enemy.ElementType = EnumElement::Fire;
         },
         130},
        {"an enemy that fire hurts more",
         [](Fight& f) {
             f.hero.ElementType = EnumElement::Fire;
             f.Set(f.enemy, FireElementDamageTakenRate, 0.1f);
         },
         110},
        {"all hits undone", [](Fight& f) { f.enemy.forceDamageZeroRate = 1; }, 0},
        {"protected from all harm", [](Fight& f) { f.enemy.DirectActionControlType = ActionControlType::HurtForbid; },
         0},
    };
    for (const Case& c : cases) {
        CAPTURE(c.what);
        Fight fight;
        c.prepare(fight);
        CHECK(fight.Hit(100) == doctest::Approx(c.done));
        CHECK(fight.HealthOf(fight.enemy) == doctest::Approx(1000 - c.done));
    }
}

TEST_CASE("a shot's record serves one hit, and its second part earns no life") {
    Fight fight;
    fight.Set(fight.hero, SuckBlood, 0.1f);
    fight.hero.CurrentHealth().Minus(500);
    auto shot = std::make_shared<BulletAttribute>();
    shot->damage = 60;
    shot->doubleAttackDamage = 40;
    shot->isMainBullet = shot->attack = true;
    fight.hero.BulletAttributeCompoent.AddBulletAttribute({7, 0}, shot);
    fight.Set(fight.hero, Attack, 30);  // rolled into the shot already

    auto hit = DamageActionEx::Create(&fight.hero, &fight.enemy, ShotId{7, 0});
    CHECK(hit.ApplyDamage() == 100);
    // Life comes from the 60 of the first part alone: 0.1 * 60 = 6. The attack of 30 is not added
    // to the damage, which stays 60 + 40.
    CHECK(hit.BloodValue == doctest::Approx(6));
    CHECK(fight.HealthOf(fight.hero) == doctest::Approx(506));
    CHECK(hit.HurtType == EnumAttackEnemy::ATTACK);
    // The first hit has taken the record. The second finds none and does nothing, rather than
    // falling back on the hero's attack of 30.
    CHECK(DamageActionEx::Create(&fight.hero, &fight.enemy, ShotId{7, 0}).ApplyDamage() == 0);
}

TEST_CASE("dodging and hitting surely") {
    engine::Random::Seed(3);
    const auto hits = [](auto prepare) {
        Fight fight;
        // With an attack of 1, even 400 hits leave the target 600 hit points, so it lives through
        // the whole count.
        fight.Set(fight.hero, Attack, 1);
        prepare(fight);
        int landed = 0;
        for (int i = 0; i < 400; ++i)
            landed +=
                DamageActionEx::Create(&fight.hero, &fight.enemy, AttackTargetType::PrimaryTarget).ApplyDamage() > 0;
        return landed;
    };
    // 70 percent of 400 shots is 280, give or take about 28. The fixed seed makes the count the
    // same in every run.
    CHECK(hits([](Fight& f) { f.Set(f.enemy, DodgeRate, 0.3f); }) == doctest::Approx(280).epsilon(0.1));
    CHECK(hits([](Fight& f) {
              f.Set(f.enemy, DodgeRate, 0.3f);
              // The dodge rate is taken from the hit rate: 1.3 - 0.3 = 1, so no shot misses.
              f.Set(f.hero, HitRate, 1.3f);
          }) == 400);
    CHECK(hits([](Fight& f) {
              f.Set(f.enemy, DodgeRate, 2);
              f.hero.neverMisses.insert(nullptr);
          }) == 400);
    CHECK(hits([](Fight& f) { f.hero.forceMissRate = 1; }) == 0);
}

TEST_CASE("an instant kill kills, whatever stands in its way") {
    Fight fight;
    fight.Set(fight.enemy, AvoRate, 0.9f);
    // A factor this large would carry the greatest float to infinity. The result has to be exactly
    // that greatest value, so neither this nor the avoidance may touch it.
    fight.hero.addDamageRate = 1e30f;
    fight.enemy.DirectActionControlType = ActionControlType::HurtForbid;
    const float done = DamageActionEx::Create(&fight.hero, &fight.enemy, 0, DamageSource::SkillDeadHit).ApplyDamage();
    CHECK(done == std::numeric_limits<float>::max());
    CHECK(fight.enemy.CheckDead());
}

TEST_CASE("a death is told to the dead each time, and credited once") {
    Fight fight;
    int deaths = 0, credited = 0;
    fight.enemy.ListenDead([&](const EntityDeadEvent&) { ++deaths; });
    fight.hero.ListenActionPoint(ActionPointType::PostSlimeKillEnemy,
                                 [&](ActionPointType, CombatAction*) { ++credited; });
    fight.Hit(1000);
    // The enemy is dead by now. A further hit tells its own listeners again, but the hero must not
    // be rewarded twice.
    fight.Hit(1);
    CHECK(deaths == 2);
    CHECK(credited == 1);
}

TEST_CASE("an enemy can die of the damage that its target reflects") {
    Fight fight;
    fight.enemy.CurrentHealth().Minus(990);
    bool dead = false;
    fight.enemy.ListenDead([&](const EntityDeadEvent&) { dead = true; });
    // The enemy has 10 hit points left and gets 20 back for its 5, so the attacker dies of its own
    // attack.
    fight.enemy.FortressAttribute = {.damage = 5, .damageReturn = 20};
    DamageActionEx::Create(&fight.enemy, &fight.hero, AttackTargetType::PrimaryTarget).ApplyDamage();
    CHECK(dead);
    CHECK(fight.HealthOf(fight.hero) == 995);
}

TEST_CASE("an enemy reflects a share of what hits it, up to its limit") {
    Fight fight;
    fight.Set(fight.enemy, ReturnDamage, 0.5f);
    const auto shoot = [&](bool reflectable = true) {
        auto shot = std::make_shared<BulletAttribute>();
        shot->damage = 100;
        shot->damageResistance = 0.2;
        // A shot with this flag set is not reflected.
        shot->isReturnDamage = !reflectable;
        fight.hero.BulletAttributeCompoent.AddBulletAttribute({7, 0}, shot);
        DamageActionEx::Create(&fight.hero, &fight.enemy, ShotId{7, 0}).ApplyDamage();
        return fight.HealthOf(fight.hero);
    };
    // 100 * 0.5 * (1 - 0.2) = 40 comes back.
    CHECK(shoot() == 960);
    fight.hero.CurrentHealth().Reset();
    CHECK(shoot(false) == 1000);
    // The limit cuts the 40 to 15. Health needs no reset before this, since the shot above was not
    // reflected.
    fight.enemy.MaxReturnValue = 15;
    CHECK(shoot() == 985);
    fight.hero.CurrentHealth().Reset();
    fight.hero.DirectActionControlType = ActionControlType::HurtForbid;
    CHECK(shoot() == 1000);
}

TEST_CASE("some heroes stay at one hit point, and their death isn't told") {
    Fight fight;
    int deaths = 0;
    fight.hero.ListenDead([&](const EntityDeadEvent&) { ++deaths; });
    fight.hero.elementsLockHPRate = 1;
    DamageActionEx::Create(&fight.enemy, &fight.hero, 5000.f).ApplyDamage();
    CHECK(fight.HealthOf(fight.hero) == 1);
    CHECK(deaths == 0);
    fight.hero.elementsLockHPRate = 0;
    FastTravelController::IsTraining = true;
    DamageActionEx::Create(&fight.enemy, &fight.hero, 5000.f).ApplyDamage();
    // The flag is static and would spare heroes in other tests too, so it is cleared before
    // anything is checked.
    FastTravelController::IsTraining = false;
    CHECK(deaths == 0);
    DamageActionEx::Create(&fight.enemy, &fight.hero, 5000.f).ApplyDamage();
    CHECK(deaths == 1);
}

TEST_CASE("damage and cures that are no number leave everybody mortal") {
    Fight fight;
    const float broken = std::numeric_limits<float>::quiet_NaN();
    // Comparisons with NaN are false, so health that became NaN would never count as used up. Such
    // a hit has to end as 0.
    CHECK(fight.Hit(broken) == 0);
    fight.enemy.ReceiveRangeDamage(broken);
    fight.enemy.AddHP(broken);
    CureAction(&fight.enemy, &fight.enemy, broken).ApplyCure();
    const BulletAttribute shot{.damage = std::numeric_limits<double>::infinity()};
    // Infinity times 1 - 1 is NaN, so a broken value can also arise in the middle of the
    // calculation. Without avoidance, infinity is cut to the greatest float and kills.
    fight.Set(fight.enemy, AvoRate, 1);
    CHECK(DamageAction4Splash(&fight.hero, &fight.enemy, shot).ApplyDamage() == 0);
    CHECK(fight.HealthOf(fight.enemy) == 1000);
    fight.Set(fight.enemy, AvoRate, 0);
    CHECK(fight.Hit(std::numeric_limits<float>::infinity()) == std::numeric_limits<float>::max());
    CHECK(fight.enemy.CheckDead());
}

TEST_CASE("fighters may be destroyed by what they hear of a hit") {
    Fight fight;
    // Both fighters are destroyed while the hit is still being worked through, so the action must
    // check that they exist after every call to listeners. Its result has to survive them.
    fight.enemy.ListenDead([&](const EntityDeadEvent&) { fight.enemy.Destroy(); });
    fight.hero.ListenActionPoint(ActionPointType::PostCauseDamage,
                                 [&](ActionPointType, CombatAction*) { fight.hero.Destroy(); });
    const engine::Ref<CombatEntity> enemy = fight.enemy;
    CHECK(fight.Hit(2000) == 2000);
    CHECK(!enemy);
}

TEST_CASE("a bearer takes the hits in place of another hero, weakened as for that one") {
    struct Borne final : CombatTower {
        CombatEntity* bearer;
        CombatEntity* GetBearerCombatEntity() override { return bearer; }
    } tower;
    Fight fight;
    // The other hero has no avoidance of its own. Losing 50 of 100 shows that the rate of the hero
    // aimed at was used.
    CombatEntity& other = Fight::Fighter(EntityType::Hero);
    tower.bearer = &other;
    fight.hero.SetTowerData(EnumTowerId::Haku, &tower, EnumElement::None);
    fight.Set(fight.hero, AvoRate, 0.5f);
    DamageActionEx::Create(&fight.enemy, &fight.hero, 100.f).ApplyDamage();
    CHECK(fight.HealthOf(fight.hero) == 1000);
    CHECK(fight.HealthOf(other) == 950);
}

TEST_CASE("a splash adds what a passive skill does once") {
    Fight fight;
    BulletAttribute shot;
    shot.multiple = 2;
    shot.damage = 100;
    shot.passiveSkillDamage = 50;
    // 100 + 50: the multiple of 2 raises neither part of a splash.
    CHECK(DamageAction4Splash(&fight.hero, &fight.enemy, shot).ApplyDamage() == 150);
    CHECK(fight.HealthOf(fight.enemy) == 850);
}
