/*
 * Trials of hero 131: the storm and the blessings while it lives, then what its death does for
 * those who fell before it. Death is called directly through OnDead, so the order of the deaths is
 * the test's own.
 */
#include "HeroTrial.h"

using namespace kelvrax;

TEST_CASE("Nyxarion's storm scares, its flames bless the team, and its death calls back who has fallen") {
    for (const int stars : {0, 10}) {
        CAPTURE(stars);
        HeroTrial field(131, stars, Casts::ByTest);
        EntityEnemy& enemy = field.Bring();
        field.Cast();
        CHECK(enemy.HP() < enemy.MaxHP());
        CHECK(Has(enemy, "NyxarionFear"));
        CHECK(Has(field.Arp(), "NyxarionSoulEmpowerment"));
        field.Run(3);
        field.Cast();
        CHECK_FALSE(Has(enemy, "NyxarionFear"));  // it is left alone for a while

        const bool evolved = stars == 10;
        int most = 0, blessed = 0;
        field.Slay(150, [&](EntityEnemy&) {
            // Counts the kills at which Arp is blessed and keeps the peak of the counter, since
            // either may have passed by the end.
            blessed += Has(field.Arp(), "NyxarionUnderworldBlessing");
            most = std::max(most, field.counts[3051]);
        });
        CHECK((blessed > 0) == evolved);
        CHECK((most > 5) == evolved);
        CHECK(Has(field.Hero(), "NyxarionSpiritPower") == evolved);

        field.FallAndRise();
        CHECK(Has(field.Arp(), "NyxarionRitualSacrifice") == evolved);
        // Arp has to fall first, or there would be nobody to call back.
        field.Arp().OnDead(true);
        field.Hero().OnDead(true);
        CHECK(field.Arp().Stands() == evolved);
        CHECK(field.log == "");
    }
}

TEST_CASE("Who is called back by Nyxarion has all hit points, also those that skills add") {
    LaterArea later;
    EnemyField field(Trial{.team = {131, 101, 129}, .stars = 10});
    EntityTower& arp = *field.arena->Towers().GetEntityTower(101);
    // Taken before the death and with Monilia in the team, who gives more hit points at ten stars,
    // so a return with less shows.
    const float full = arp.MaxHp();
    arp.OnDead(true);
    field.Hero().OnDead(true);
    CHECK(arp.MaxHp() >= full);
    CHECK(arp.HP() == doctest::Approx(arp.MaxHp()));
}
