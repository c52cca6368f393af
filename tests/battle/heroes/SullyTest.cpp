/*
 * Covers the hammers and the recovery of the hero with id 110. The first case goes through a
 * chain: deaths fill a store, one cast empties it, hurts the strongest enemy and heals the hero.
 * The others check the size of the recovery in two worlds, and that a swallowed enemy is not
 * struck.
 */
#include "HeroTrial.h"

using namespace kelvrax;

TEST_CASE("Sully's hammers hurt and heal, and fallen enemies store further ones") {
    for (const int stars : {0, 10}) {
        CAPTURE(stars);
        HeroTrial field(110, stars, Casts::ByTest);
        EntityTower& sully = field.Hero();
        CHECK(Has(field.Arp(), "LifeRegeneration"));
        field.Slay(40);
        // Forty deaths store six hammers at ten stars and none without stars.
        CHECK(field.counts[3010] == (stars == 10 ? 6 : 0));

        sully.Combat().Attributes()->HealthPoint().SetBase(0.1f * sully.MaxHp());
        EntityEnemy& enemy = field.Bring();
        enemy.Combat().Attributes()->HealthPointMax().SetBase(1e13);  // the strongest
        field.Cast(1.5f);
        CHECK(field.counts[3010] == 0);
        CHECK(enemy.HP() < enemy.MaxHP());
        CHECK(sully.HP() > 0.2f * sully.MaxHp());

        field.FallAndRise();
        CHECK(Has(field.Arp(), "LifeRegeneration"));
    }
}

TEST_CASE("With Sully all recover a share of the health that the world leaves them") {
    LoadGameTables();
    for (const int world : {17, 109}) {  // a fifth of theirs, half as much again
        CAPTURE(world);
        EnemyField field(Trial{.team = {110, 101}, .world = world});
        field.Run(1.2f);
        for (EntityTower* hero : field.arena->Towers().All()) {
            const auto recovers = hero->Combat().GetBuffsByName("LifeRegeneration");
            REQUIRE(recovers.size() == 1);
            // A hero with 5000 maximum hit points must recover 50 each time in either world.
            CHECK(recovers[0]->GetValue() == doctest::Approx(0.01 * hero->MaxHp()));
        }
    }
}

TEST_CASE("Sully's hammer passes by whom the great flower has swallowed") {
    HeroTrial field(110, 0, Casts::ByTest);
    field.Bring();
    EntityEnemy& swallowed = field.Bring();
    // As the strongest it would be the hammer's choice, so what spares it must be that it is
    // swallowed.
    swallowed.Combat().Attributes()->HealthPointMax().SetBase(1e13);  // the strongest
    swallowed.IsEaten = true;
    swallowed.GetNode().SetActive(false);
    const float before = swallowed.HP();
    field.Cast(1.5f);
    CHECK(swallowed.HP() == before);
}
