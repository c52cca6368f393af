/*
 * Plays the hero with id 126 through three scenarios in which the test itself decides when skills
 * are cast. Critical chance is pinned to 0 or 1 where it matters, so that luck can't mix up what
 * casts, criticals and plain shots do. Results are read from hit points, buffs and what stands on
 * the field, and later steps of a case build on the state that earlier ones left.
 */
#include "HeroTrial.h"

using namespace kelvrax;

TEST_CASE("Panda's paws reach others, criticals make it nimble, and bamboo grows where enemies fall near the wall") {
    for (const int stars : {0, 10}) {
        CAPTURE(stars);
        const bool unlocked = stars == 10;
        HeroTrial field(126, stars, Casts::ByTest);
        EntityTower& panda = field.Hero();
        EntityEnemy& far = field.Add(101, {40, 5.4f});
        far.Combat().Attributes()->HealthPoint().SetBase(1e9);  // a share of one hit shows
        // Five seconds of shooting without criticals must leave the far enemy whole, so that a
        // loss in the loop below can be laid to a cast.
        panda.Combat().Attributes()->CriticalChance().SetBase(0);
        field.Run(5);
        CHECK(far.HP() == 1e9f);
        for (int casts = 0; casts < 4 && far.HP() == 1e9f; ++casts) {  // each paw has luck or not
            field.Cast();
            CHECK(Has(panda, "PandaIncreaseATK"));
            field.Run(19);
            CHECK_FALSE(Has(panda, "PandaIncreaseATK"));
        }
        CHECK(far.HP() < 1e9f);

        panda.Combat().Attributes()->CriticalChance().SetBase(1);
        CHECK((field.Until([&] { return panda.Combat().GetBuffStackCount("PandaCatAgility") == 5; }) > 0) == unlocked);
        field.Slay(30);
        CHECK(field.Brought() == (unlocked ? 3 : 0));
        CHECK(field.EnemyHas("PandaWillBambooAddDamage") == unlocked);
        field.FallAndRise();
        CHECK_FALSE(field.EnemyHas("PandaWillBambooAddDamage"));
    }
}

TEST_CASE("Whom Panda cushions keeps a fifth of the hit points, until it falls itself") {
    HeroTrial field(126, 0, Casts::ByTest);
    EntityTower& arp = field.Arp();
    // With 1000 maximum hit points Arp is set to 400, loses 1, and the huge blow must then leave
    // 200. The shield is emptied first so that it can't take part of the blows.
    const auto strikeHard = [&] {
        arp.Combat().Attributes()->HealthPoint().SetBase(0.4f * arp.MaxHp());
        arp.Combat().CurrentShield().Minus(1e9f);
        field.Hero().Hit(arp, 1);
        field.Hero().Hit(arp, 1e9f);
    };
    strikeHard();
    CHECK(arp.HP() == doctest::Approx(0.2f * arp.MaxHp()));
    field.Fall();
    strikeHard();
    CHECK_FALSE(arp.Stands());
}

TEST_CASE("A nimble panda's shots claw whom they hit, also when nobody stands behind") {
    HeroTrial field(126, 10, Casts::ByTest, {});
    EntityTower& panda = field.Hero();
    // Arp is out, so the loss measured below comes from the panda.
    field.Arp().OnDead(true);
    EntityEnemy& enemy = field.Bring();
    const auto lost = [&] {
        enemy.Combat().CurrentHealth().Reset();
        REQUIRE(field.Until([&] { return enemy.HP() < enemy.MaxHP(); }) > 0);
        return enemy.MaxHP() - enemy.HP();
    };
    panda.Combat().Attributes()->CriticalChance().SetBase(0);
    const float plain = lost();
    panda.Combat().AddBuff({.BuffName = "PandaCatAgility", .Duration = 60});
    CHECK(lost() > plain * 1.1f);
}
