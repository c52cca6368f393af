/*
 * Plays hero 115 through one long story, at 0 and at 10 stars: a cast among enemies, a wait for
 * the party, a fall and a rise. Each step starts from what the last one left on the field, so the
 * order of calls is part of the test.
 */
#include <doctest/doctest.h>

#include "HeroTrial.h"
#include "battle/zones/ItemHollisPumpkinBomb.h"

using namespace kelvrax;

TEST_CASE("Hollis throws pumpkins at three enemies or more, and enough candy makes a party") {
    for (const int stars : {0, 10}) {
        CAPTURE(stars);
        HeroTrial field(115, stars);
        const auto pumpkins = [&] {
            return std::ranges::count_if(field.Enemies(),
                                         [](auto* enemy) { return ItemHollisPumpkinBomb::On(*enemy); });
        };
        // REQUIRE ends the case here if four enemies never gather, as the cast is to reach three
        // of them at least.
        REQUIRE(field.Until([&] { return field.Enemies().size() >= 4; }) > 0);
        field.Hero().doSkill({});
        CHECK(pumpkins() >= 3);
        CHECK(field.Arp().Combat().forceDamageZeroRate > 0);
        const auto elixir = [&] { return field.Hero().Combat().GetBuffStackCount("candyElixirHitRateAdditional"); };
        const auto celebrates = [&] {
            for (EntityEnemy* enemy : field.Enemies())  // a single shot doesn't kill them
                if (enemy->MaxHP() < 1e11f) EnemyField::Harden(*enemy);
            return field.EnemyHas("CandyPartyReduceAttack");
        };
        const float party = field.Until(celebrates, true, 400);
        // Without stars the wait has to run out in vain.
        CHECK((party > 0) == (stars > 0));
        for (const EntityEnemy* enemy : field.Enemies()) CHECK(enemy->HP() <= enemy->MaxHP());
        CHECK((elixir() > 0) == (stars > 0));
        CHECK((field.Hero().Combat().addDamageRateProject > 1) == (stars > 0));
        field.Hero().doSkill({});
        field.Fall();
        CHECK(pumpkins() > 0);
        CHECK(field.Hero().Combat().addDamageRateProject == 0);
        // This rate on Arp has to outlast the fall as well as the rise.
        CHECK(field.Arp().Combat().forceDamageZeroRate > 0);
        CHECK_FALSE(field.EnemyHas("CandyPartyReduceAttack"));
        field.Rise();
        CHECK(pumpkins() == 0);
        CHECK(elixir() == 0);
        CHECK(field.Arp().Combat().forceDamageZeroRate > 0);
        CHECK(field.log == "");
    }
}
