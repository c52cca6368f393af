#include <doctest/doctest.h>

#include "Fight.h"
#include "battle/combat/CureAction.h"

using namespace kelvrax;
using enum AttributeType;

TEST_CASE("one layer takes each hit; only plain shields let the rest of it through") {
    struct Case {
        const char* what;
        ShieldType type;
        float gold, shield, extra, damage;
        float goldLeft, shieldLeft, extraLeft, healthLeft;
    };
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
    behemoth.ReceiveRangeDamage(150);
    CHECK(behemoth.CurrenExtraShield().Value() == 0);
    CHECK(behemoth.CurrentShield().Value() == 50);
    CHECK(behemoth.CurrentHealth().Value() == 950);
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
    fight.Set(hero, CureRate, 0.5f);
    CureAction(&hero, &hero, 100).ApplyCure();
    CHECK(fight.HealthOf(hero) == 850);
    hero.AddHP(5000);
    CHECK(fight.HealthOf(hero) == 1000);

    hero.maxHpRate = 0.5f;
    hero.AddHP(100);  // full already
    CHECK(fight.HealthOf(hero) == 1000);
    hero.DoHPFull(0.3f);
    CHECK(fight.HealthOf(hero) == 1450);

    hero.CurrentHealth().Minus(1450);
    hero.ReceiveHPCure(100);
    CHECK(hero.CheckDead());
    hero.SuoHP1();
    CHECK(fight.HealthOf(hero) == 1);
}

TEST_CASE("a dodge becomes likelier with each hit taken") {
    Fight fight;
    fight.enemy.EnableForcedDodge(0, 0.5f);
    CHECK_FALSE(fight.enemy.TryTriggerForcedDodge());
    fight.enemy.EnableForcedDodge(0, 0.5f);  // keeps what has grown
    int hits = 0;
    while (!fight.enemy.TryTriggerForcedDodge()) ++hits;
    CHECK(hits <= 1);
    fight.enemy.DisableForcedDodge();
    CHECK_FALSE(fight.enemy.TryTriggerForcedDodge());
}
