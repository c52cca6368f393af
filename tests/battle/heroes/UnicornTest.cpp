/*
 * Puts hero 127 on the field and checks its domain, its mark on enemies, the damage it shares with
 * the team and the hearts that catch the falling. Most cases use HeroTrial, where Arp is the
 * teammate who is helped; two build an EnemyField to choose the game mode or the world. Damage
 * from enemies is made by hand with DamageActionEx, so its size is known. Effects that are kept up
 * by the passing of time get a short Run before they are checked.
 */
#include <doctest/doctest.h>

#include "HeroTrial.h"
#include "battle/combat/DamageAction.h"

using namespace kelvrax;

TEST_CASE("In the Unicorn's domain nothing bad sticks to the team") {
    for (const int stars : {0, 10}) {
        CAPTURE(stars);
        HeroTrial field(127, stars);
        CombatEntity& arp = field.Arp().Combat();
        // Tries to add the buff and says by its result whether it stuck, so one call serves as
        // both the attempt and the check.
        const auto blind = [&] { return arp.AddBuff({.BuffName = "BeaconZhiMang", .Value1 = -10, .Duration = 99}); };
        field.Run(15);  // it has cast for the first time, and that is over
        CHECK(blind());
        field.Hero().doSkill({0, 5});
        field.Run(0.1f);
        CHECK_FALSE(arp.HaveBuff("BeaconZhiMang"));
        CHECK_FALSE(blind());
        CHECK(arp.HaveBuff("PureDomainAtkPercent") == (stars == 10));
        field.Run(8.1f);
        CHECK_FALSE(arp.HaveBuff("PureDomainAtkPercent"));
        CHECK(blind());
        field.Hero().doSkill({0, 5});
        // Falls right after the cast, long before the 8.2 that the domain was given above, so what
        // ends here ends by the fall and not by time.
        field.Fall();
        CHECK_FALSE(arp.HaveBuff("PureDomainAtkPercent"));
        CHECK(field.Brought() == 0);
        CHECK(blind());
        CHECK(field.log == "");
    }
}

TEST_CASE("The Unicorn's domain takes a share of enemies' health, but in lairs") {
    // Named, so that it lasts over all three fights below; a temporary would be gone at the end of
    // its line.
    const LaterArea area;
    const auto lost = [](GameMode rules) {
        EnemyField field(Trial{.team = {127}, .foes = {101}, .rules = rules, .stars = 10});
        // Without its own attacks, what the enemy loses comes from the domain.
        field.Hero().Combat().AddActionControl("test", ActionControlType::AttackForbid);
        EntityEnemy& enemy = field.Add(101, {3, 5.4f});
        field.Hero().doSkill({0, 5});
        field.Run(4);
        return 1 - enemy.HP() / enemy.MaxHP();
    };
    CHECK(lost(GameMode::Normal) > 0.01f);
    CHECK(lost(GameMode::BossChallenge) > 0.01f);
    CHECK(lost(GameMode::Dungeons) < 0.001f);
}

TEST_CASE("Whom the Unicorn marks turns to crystal when the mark fades, if it has enough stars") {
    for (const int stars : {1, 10}) {
        CAPTURE(stars);
        HeroTrial field(127, stars);
        CHECK(field.Until([&] { return field.EnemyHas("CrystalImprint"); }) > 0);
        // The mark must have been seen first, as the crystal is expected to follow from it. Until
        // gives the time it took, and nothing above zero if the 15 pass in vain, which is what 1
        // star expects.
        CHECK((field.Until([&] { return field.EnemyHas("CrystalSeal"); }, false, 15) > 0) == (stars == 10));
    }
}

TEST_CASE("The Unicorn wards a share off others' hits, bears it unless it is weak, and its wounds make all stronger") {
    HeroTrial field(127, 0);
    EntityTower& unicorn = field.Hero();
    EntityEnemy& enemy = field.Add(101, {0, 5.4f});
    // Hit points of both, used first for the state before a strike and then for the difference it
    // made.
    struct Lost {
        float arp, unicorn;
    };
    const auto strikeArp = [&] {
        const Lost before{field.Arp().HP(), unicorn.HP()};
        DamageActionEx::Create(&enemy.Combat(), &field.Arp().Combat(), field.Arp().MaxHp() / 10).ApplyDamage();
        return Lost{before.arp - field.Arp().HP(), before.unicorn - unicorn.HP()};
    };
    for (EntityTower* hero : {&unicorn, &field.Arp()}) {
        // With no shield left, a strike shows in hit points, which is all that Lost measures.
        hero->Combat().CurrentShield().SetMaxValue(0);
        hero->Combat().CurrentShield().Reset();
    }
    const Lost shared = strikeArp();
    CHECK(shared.unicorn > 0);
    unicorn.Combat().Attributes()->HealthPoint().SetBase(unicorn.MaxHp() * 0.3);
    const Lost alone = strikeArp();
    CHECK(alone.unicorn < 1);
    // A weak Unicorn bears nothing, yet Arp loses no more than before: the share is still taken
    // off the hit.
    CHECK(alone.arp == doctest::Approx(shared.arp));
    field.Run(0.1f);
    CHECK(field.Arp().Combat().HaveBuff("UnicornMechanic150AtkPercent"));
    unicorn.Combat().CurrentHealth().Reset();
    field.Run(0.1f);
    CHECK_FALSE(field.Arp().Combat().HaveBuff("UnicornMechanic150AtkPercent"));
}

TEST_CASE("The Unicorn's wounds make the captain stronger also where she may not fight") {
    EnemyField field(Trial{.team = {101, 127}, .world = 110});
    CombatEntity& arp = field.Hero().Combat();
    EntityEnemy& enemy = field.Add(101, {0, 5.4f});
    for (int hits = 0; hits < 20; ++hits) {
        // Twenty hits of a tenth would add up to twice her health, so she is filled up before each
        // one and lives to the end.
        arp.CurrentHealth().Reset();
        DamageActionEx::Create(&enemy.Combat(), &arp, field.Hero().MaxHp() / 10).ApplyDamage();
    }
    CHECK(arp.HaveBuff("UnicornMechanic150AtkPercent"));
}

TEST_CASE("Pure hearts catch who is about to fall, are spent by that, and outlast the Unicorn") {
    HeroTrial field(127, 10);
    const auto hearts = [&] { return field.Hero().Combat().GetBuffStackCount("UnicornPureHeart"); };
    // At most 60 rounds of ten deaths, ending as soon as there are five hearts; REQUIRE then stops
    // the case if they never came.
    for (int second = 0; second < 60 && hearts() < 5; ++second) {
        for (int i = 0; i < 10; ++i) field.Add(101, {0, 5.4f}).DieNow();
        field.Run(1);
    }
    REQUIRE(hearts() == 5);
    field.Hero().OnDead(true);
    CHECK(field.Arp().OnDead(false));  // nobody helps
    field.Run(0.1f);
    field.arena->Towers().ReviveTower(1);
    CHECK(hearts() == 5);
    // OnDead says whether she really falls. Five hearts catch her once and leave 5 - 3 = 2, which
    // are too few for the second time below.
    CHECK_FALSE(field.Arp().OnDead(false));
    CHECK(field.Arp().HP() == doctest::Approx(field.Arp().Numbers().health * 0.3));
    field.Run(0.1f);
    CHECK(hearts() == 2);
    CHECK(field.Arp().OnDead(false));
}
