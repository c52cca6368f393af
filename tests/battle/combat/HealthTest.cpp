/*
 * Sends hits and cures at fighters of 1,000 hit points and checks which layer takes or gains how
 * much: gold shield, shields, extra hit points, then health. Each test sets the layers through
 * attributes, acts through DamageActionEx, CureAction or the fighter's own methods, and reads the
 * current values back. The Fight clears the CombatContext when it ends, so the next one starts
 * with fresh fighters.
 */
#include <doctest/doctest.h>

#include "../../data/tables/GameTables.h"
#include "Fight.h"
#include "battle/combat/CombatTower.h"
#include "battle/combat/CureAction.h"
#include "data/tables/enemies/EnemyData.h"

using namespace kelvrax;
using enum AttributeType;

TEST_CASE("one layer takes each hit; only plain shields let the rest of it through") {
    struct Case {
        const char* what;
        ShieldType type;
        float gold, shield, extra, damage;
        float goldLeft, shieldLeft, extraLeft, healthLeft;
    };
    // In the first row a hit of 80 meets 30 of gold: the gold breaks, the other 50 go straight to
    // health (950), and the shield of 50 behind it isn't touched. In the second row the gold
    // breaks as well, but the other 50 are lost, because the type is a magic shield.
    const Case cases[] = {
        {"gold first", ShieldType::Shield, 30, 50, 0, 80, 0, 50, 0, 950},
        {"a magic shield takes all of it", ShieldType::MagicShield, 30, 50, 0, 80, 0, 50, 0, 1000},
        {"extra hit points take all of it", ShieldType::Shield, 0, 0, 20, 50, 0, 0, 0, 1000},
        {"the plain shield before them", ShieldType::Shield, 0, 50, 20, 60, 0, 0, 20, 990},
        {"these never lose any", ShieldType::PhysicShield, 30, 50, 20, 500, 30, 50, 20, 1000},
        {"nothing but hit points", ShieldType::Shield, 0, 0, 0, 5000, 0, 0, 0, 0},
    };
    for (const Case& c : cases) {
        CAPTURE(c.what);
        // A new Fight for each row, so every row begins at 1,000 hit points and with no layers
        // left from the one before.
        Fight fight;
        CombatEntity& enemy = fight.enemy;
        enemy.shieldType = c.type;
        fight.Set(enemy, GoldShieldValue, c.gold);
        fight.Set(enemy, ShieldValue, c.shield);
        fight.Set(enemy, ExtraHealthPoint, c.extra);
        fight.Hit(c.damage);
        CHECK(enemy.CurrentGoldShield().Value() == c.goldLeft);
        CHECK(enemy.CurrentShield().Value() == c.shieldLeft);
        CHECK(enemy.CurrentExtraHp().Value() == c.extraLeft);
        CHECK(enemy.CurrentHealth().Value() == c.healthLeft);
    }
}

TEST_CASE("an eye shield stops only those who hit from afar") {
    Fight fight;
    fight.Set(fight.hero, EyeShieldValue, 40);
    DamageActionEx::Create(&fight.enemy, &fight.hero, 60.f).ApplyDamage();
    CHECK(fight.HealthOf(fight.hero) == 940);
    fight.enemy.monsterRangeType = "LongRange";
    DamageActionEx::Create(&fight.enemy, &fight.hero, 60.f).ApplyDamage();
    // The shield of 40 takes its part of the 60 and breaks, and the other 20 reach health: 940 -
    // 20 = 920. The first hit, without a range type, went past it in full.
    CHECK(fight.HealthOf(fight.hero) == 920);
    CHECK(fight.hero.CurrentEyeShield().Value() == 0);
}

TEST_CASE("a behemoth's extra shield stands before its plain one") {
    const Fight fight;
    CombatEntity& behemoth = CombatContext::NewBehemothCombatEntity("field");
    behemoth.CurrentHealth().SetMaxValue(1000);
    behemoth.CurrentHealth().Reset();
    fight.Set(behemoth, ExtraShieldValue, 100);
    fight.Set(behemoth, ShieldValue, 50);
    DamageActionEx::CreateDirectHp(nullptr, &behemoth, 10).ApplyDamage();  // nobody's hit does nothing
    // The extra shield takes 100 and breaks; the other 50 go to health, past the plain shield,
    // since only one layer takes each hit.
    behemoth.ReceiveRangeDamage(150);
    CHECK(behemoth.CurrenExtraShield().Value() == 0);
    CHECK(behemoth.CurrentShield().Value() == 50);
    CHECK(behemoth.CurrentHealth().Value() == 950);
    // The same direct hit now has somebody behind it and counts. It goes past the plain shield,
    // which keeps its 50.
    DamageActionEx::CreateDirectHp(&behemoth, &behemoth, 10).ApplyDamage();
    CHECK(behemoth.CurrentShield().Value() == 50);
    CHECK(behemoth.CurrentHealth().Value() == 940);
}

TEST_CASE("cures fill up to their cap and wake nobody") {
    Fight fight;
    CombatEntity& hero = fight.hero;
    hero.CurrentHealth().Minus(300);
    CureAction(&hero, &hero, 100).ApplyCure();
    CHECK(fight.HealthOf(hero) == 800);
    // The rate cuts what arrives: half of 100 is 50, so 800 becomes 850.
    fight.Set(hero, CureRate, 0.5f);
    CureAction(&hero, &hero, 100).ApplyCure();
    CHECK(fight.HealthOf(hero) == 850);
    hero.AddHP(5000);
    CHECK(fight.HealthOf(hero) == 1000);

    hero.maxHpRate = 0.5f;
    hero.AddHP(100);  // full already
    CHECK(fight.HealthOf(hero) == 1000);
    // The maximum raised by half is 1500, and 0.3 of it is 450: 1000 + 450 = 1450. AddHP above
    // still stopped at 1000.
    hero.DoHPFull(0.3f);
    CHECK(fight.HealthOf(hero) == 1450);

    hero.CurrentHealth().Minus(1450);
    // A cure doesn't raise a hero at 0 hit points; SuoHP1 does, with exactly one.
    hero.ReceiveHPCure(100);
    CHECK(hero.CheckDead());
    hero.SuoHP1();
    CHECK(fight.HealthOf(hero) == 1);
}

TEST_CASE("cures mend extra hit points first while these are hurt, and a gold shield that still holds") {
    Fight fight;
    CombatEntity& hero = fight.hero;
    hero.CurrentHealth().Minus(100);
    fight.Set(hero, ExtraHealthPointMax, 100);
    fight.Set(hero, ExtraHealthPoint, 40);
    fight.Set(hero, GoldShieldValueMax, 100);
    fight.Set(hero, GoldShieldValue, 10);
    const auto cure = [&](float amount) { CureAction(&hero, &hero, amount).ApplyCure(); };
    // Both layers get the whole 30 instead of sharing it: 40 becomes 70 and 10 becomes 40. Health
    // gets nothing yet.
    cure(30);
    CHECK(hero.CurrentExtraHp().Value() == 70);
    CHECK(hero.CurrentGoldShield().Value() == 40);
    // Extra hit points stop at their maximum of 100, and the 50 left over don't pass on to health,
    // which stays at 900.
    cure(80);
    CHECK(hero.CurrentExtraHp().Value() == 100);
    CHECK(fight.HealthOf(hero) == 900);
    // A gold shield at 0 is broken, so the next cure leaves it there. With the extra hit points
    // full, that cure goes to health.
    fight.Set(hero, GoldShieldValue, 0);
    cure(50);
    CHECK(fight.HealthOf(hero) == 950);
    CHECK(hero.CurrentGoldShield().Value() == 0);
}

TEST_CASE("a bottle is offered each cure, with what the hero could take of it") {
    struct Bottle final : CombatTower {
        float overflow = -1;
        void CureShieldByArtifactBottle(float before, float add, float current) override {
            // What the cure could not put in: 960 + 100 - 1000 = 60 in the first case, and all 100
            // once the hero is full.
            overflow = before + add - current;
        }
    } bottle;
    Fight fight;
    CombatEntity& hero = fight.hero;
    // The hero is handed a plain pointer; bottle is declared before the fight and so outlives it.
    hero.SetTowerData(EnumTowerId::Haku, &bottle, EnumElement::None);
    hero.CurrentHealth().Minus(40);
    DamageAction theft(&hero, &fight.enemy);
    theft.BloodValue = 100;
    hero.BloodHPCure(theft);
    CHECK(bottle.overflow == 60);
    hero.BloodHPCure(theft);
    CHECK(bottle.overflow == 100);
    CureAction(&hero, &hero, 50).ApplyCure();
    CHECK(bottle.overflow == 50);
    hero.CurrentHealth().Minus(1000);
    hero.BloodHPCure(theft);
    CHECK(bottle.overflow == 50);  // none for the dead
}

TEST_CASE("hit points and shields follow when their limits move") {
    Fight fight;
    CombatEntity& hero = fight.hero;
    // The pointer is kept because the same modifier has to be handed in again to take it off.
    const auto fifth = std::make_shared<FloatModifier>(FloatModifier{0.2f});
    hero.AddMaxHpRateByCure(fifth);
    CureAction(&hero, &hero, 500).ApplyCure();
    CHECK(fight.HealthOf(hero) == 1200);
    // Health above the lowered limit is cut down at once, from 1200 to 1000.
    hero.MinMaxHpRateByCure(fifth);
    CHECK(fight.HealthOf(hero) == 1000);

    fight.Set(hero, ShieldValueMax, 100);
    fight.Set(hero, ShieldValue, 80);
    const auto more = std::make_shared<FloatModifier>(FloatModifier{50});
    hero.Attributes()->ShieldValueMax().AddModifier(ModifierType::FinalAdd, more);
    // The modifier moves only the maximum, and the current shield follows when refreshed. A limit
    // that rises by 50 lifts the shield by as much, 80 to 130; one that falls only cuts off what
    // lies above it, 130 to 100.
    hero.RefreshCurrentShield();
    CHECK(hero.CurrentShield().Value() == 130);
    hero.Attributes()->ShieldValueMax().RemoveModifier(ModifierType::FinalAdd, more);
    hero.RefreshCurrentShield();
    CHECK(hero.CurrentShield().Value() == 100);
}

TEST_CASE("a curse on shields brings no broken one back, neither when it comes nor when it goes") {
    LoadGameTables();
    Fight fight;
    CombatEntity& hero = fight.hero;
    fight.Set(hero, ShieldValueMax, 100);
    hero.AddBuff({.BuffName = "BottleShield", .Value1 = 50});
    CHECK(hero.CurrentShield().Value() == 50);
    // Broken by hand. A rising limit would lift a shield that still holds, as in the test above,
    // so 0 is checked after each change of the curse.
    fight.Set(hero, ShieldValue, 0);
    hero.AddBuff({.BuffName = "RiderReduceSlimeShiel", .Value1 = -10});
    CHECK(hero.CurrentShield().Value() == 0);
    hero.ResetBuffValue({.BuffName = "RiderReduceSlimeShiel", .Value1 = -20});
    CHECK(hero.CurrentShield().Value() == 0);
    hero.RemoveBuff("RiderReduceSlimeShiel");
    CHECK(hero.CurrentShield().Value() == 0);
}

TEST_CASE("a dodge becomes likelier with each hit taken") {
    Fight fight;
    fight.enemy.EnableForcedDodge(0, 0.5f);
    CHECK_FALSE(fight.enemy.TryTriggerForcedDodge());
    // The first try had a chance of 0 and failed, which raised it to 0.5. Now at most one more try
    // can fail before the chance is 1; starting over from 0 would allow two.
    fight.enemy.EnableForcedDodge(0, 0.5f);  // keeps what has grown
    int hits = 0;
    while (!fight.enemy.TryTriggerForcedDodge()) ++hits;
    CHECK(hits <= 1);
    fight.enemy.DisableForcedDodge();
    CHECK_FALSE(fight.enemy.TryTriggerForcedDodge());
}
