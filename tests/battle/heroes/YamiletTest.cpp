/*
 * Checks that hero 106 keeps a healing buff and a raised health limit on Arp while she stands,
 * that both go with her fall and come back with her rise, and that more stars heal more.
 */
#include <doctest/doctest.h>

#include "HeroTrial.h"

using namespace kelvrax;

TEST_CASE("Yamilet heals the team, beyond its full health, as long as she stands") {
    float healed = 0;
    for (const int stars : {3, 10}) {
        HeroTrial field(106, stars);
        const CombatEntity& arp = field.Arp().Combat();
        const auto helps = [&] { return field.Arp().Combat().HaveBuff("SourceOfLife") && arp.maxHpRate > 0; };
        REQUIRE(helps());
        const float share =
            field.Arp().Combat().GetBuffsByName("SourceOfLife").front()->GetValue() / field.Arp().MaxHp();
        // Starting from 0, this asks for any healing at 3 stars and for a larger share of health
        // at 10.
        CHECK(share > healed);
        healed = share;
        field.Arp().OnDead(true);
        field.Arp().ReviveTower(1);
        field.Arp().ResetOnRevive();
        field.Run(0.1f);
        CHECK(helps());  // also who rises where it fell
        field.Arp().Combat().CurrentHealth().Minus(1);
        field.Arp().Combat().AddHP(1e12f);
        CHECK(field.Arp().HP() > field.Arp().MaxHp() * 1.1f);
        field.Fall();
        CHECK_FALSE(field.Arp().Combat().HaveBuff("SourceOfLife"));
        CHECK(arp.maxHpRate == 0);
        // Arp was healed beyond her maximum, so the surplus must be cut when the limit goes back.
        CHECK(field.Arp().HP() <= field.Arp().MaxHp());
        field.Rise();
        CHECK(helps());
        CHECK(field.log == "");
    }
}
