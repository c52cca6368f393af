/*
 * Checks Feyria, hero 119, without stars and with ten: her blessing on Arp, her domain over the
 * enemies, and the dreams that link them. Each round lets the effects build up, has Arp fall and
 * rise in between, then lets her fall and looks that nothing of hers remains. The last case does
 * the same for the dreams that an artifact brings.
 */
#include <doctest/doctest.h>

#include "HeroTrial.h"

using namespace kelvrax;

TEST_CASE("Feyria blesses the team and lets enemies dream, and all of it ends with her") {
    for (const int stars : {0, 10}) {
        CAPTURE(stars);
        HeroTrial field(119, stars);
        const auto blessed = [&] { return field.Arp().Combat().HaveBuff("BlessingWingsCriticalDamageRate"); };
        REQUIRE(field.Until(blessed) > 0);
        CHECK(field.Arp().Combat().neverMisses.empty() == (stars == 0));
        field.Arp().OnDead(true);
        field.Arp().ReviveTower(1);
        field.Arp().ResetOnRevive();
        CHECK(field.Arp().Combat().neverMisses.empty());  // no more than the rest of it
        field.Run(1);
        if (stars > 0) {
            CHECK(field.EnemyHas("PhantomDomainAttack"));
            const EntityEnemy& near = field.Bring();
            field.Run(0.2f);
            // This enemy came after the domain was there and must be weakened all the same.
            CHECK(near.Combat().AttributeValue(AttributeType::CriticalResistance) < 0);
            const auto linked = [&] {
                // Each look slays whoever sleeps in the dream, until the link shows on another
                // enemy.
                for (EntityEnemy* enemy : field.Enemies())
                    if (enemy->Combat().HaveBuff("DreamsAbyssHypnosis")) field.Hero().Hit(*enemy, 1e12f);
                return field.EnemyHas("DreamLinkHypnosis");
            };
            CHECK(field.Until(linked, false, 300) > 0);
            for (const EntityEnemy* enemy : field.Enemies()) CHECK(enemy->HP() <= enemy->MaxHP());
            // Cast right before her fall, so that there is something fresh to clear away.
            field.Hero().doSkill({});
        }
        field.Fall();
        CHECK(field.Brought() == 0);
        CHECK_FALSE(field.EnemyHas("PhantomDomainAttack"));
        CHECK_FALSE(blessed());
        CHECK(field.Arp().Combat().neverMisses.empty());
        field.Rise();
        // Without stars the domain must stay away for the whole fifteen seconds.
        CHECK((field.Until([&] { return field.EnemyHas("PhantomDomainAttack"); }, false, 15) > 0) == (stars > 0));
        CHECK(field.log == "");
    }
}

TEST_CASE("With their fairy, enemies wake from lucid dreams") {
    HeroTrial field(119, 10, Casts::ByTest, {101}, {{100018, 181}});
    field.Bring();
    REQUIRE(field.Until([&] { return field.EnemyHas("LucidDreaming"); }) > 0);
    field.Fall();
    CHECK_FALSE(field.EnemyHas("LucidDreaming"));
}
