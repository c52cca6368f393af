/*
 * Follows hero 111 from her first shots at one enemy through its death, her own fall and her rise,
 * with and without stars, to see when the stacks of MiningShatterDrill build up and when they are
 * lost.
 */
#include <doctest/doctest.h>

#include "HeroTrial.h"

using namespace kelvrax;

TEST_CASE("The longer Veinley shoots at the same enemy, the harder she hits it") {
    for (const int stars : {0, 10}) {
        CAPTURE(stars);
        HeroTrial field(111, stars);
        CombatEntity& veinley = field.Hero().Combat();
        EntityEnemy& enemy = field.Add(101, {-1, 5.4f});
        CHECK(field.Until([&] { return enemy.GetBuffEffectItem("MiningPrecisionBlast") != nullptr; }) > 0);
        CHECK(enemy.Combat().HaveBuff("DevilGunBreak") == (stars > 0));
        field.Run(7);
        CHECK(veinley.GetBuffStackCount("MiningShatterDrill") == (stars > 0 ? 3 : 0));
        // The stacks belong to this enemy: its death must clear all three, and a new enemy has to
        // start them again.
        field.Hero().Hit(enemy, 1e15f);
        field.Run(0.1f);
        CHECK_FALSE(veinley.HaveBuff("MiningShatterDrill"));
        CHECK(field.Arp().Combat().HaveBuff("MiningAmulet"));
        field.Fall();
        CHECK_FALSE(field.Arp().Combat().HaveBuff("MiningAmulet"));
        field.Rise();
        field.Add(101, {-1, 5.4f});
        CHECK((field.Until([&] { return veinley.HaveBuff("MiningShatterDrill"); }, false, 8) > 0) == (stars > 0));
        CHECK(field.log == "");
    }
}
