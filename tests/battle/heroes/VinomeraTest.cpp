/*
 * Checks the flowers and the fog of hero 112: what they do to enemies, what they give the team and
 * what remains when she falls. Flowers are allies of the arena and not buffs, so they are counted
 * through Allies, while the fog is seen by the buffs on enemies and on Arp. Several cases set
 * enemies back to one spot during Run, because walking would change who is in range.
 */
#include <doctest/doctest.h>

#include "HeroTrial.h"
#include "battle/allies/EntityMagicFlower.h"
#include "battle/controls/AllianceControl.h"

using namespace kelvrax;

TEST_CASE("Vinomera's flowers shoot, wither with a bang if she has stars, and go when she rises") {
    for (const int stars : {0, 10}) {
        CAPTURE(stars);
        HeroTrial field(112, stars);
        // Asks the arena anew each time, as flowers come and go between the checks.
        const auto flowers = [&] { return field.arena->Allies().Allies<EntityMagicFlower>(); };
        EntityEnemy& enemy = field.Add(101, {-1, 5.4f});
        field.Hero().doSkill({});
        REQUIRE(flowers().size() == 1);
        CHECK(field.Hero().Combat().HaveBuff("MagicFlowerAddAtkSpeed") == (stars > 0));
        field.Run(3);
        CHECK(enemy.HP() < enemy.MaxHP());
        CHECK(enemy.Combat().HaveBuff("VenomousMissiles1") == (stars > 0));
        CHECK(enemy.Combat().HaveBuff("VenomousMissiles") == (stars > 0));
        CHECK((field.Until([&] { return field.Hero().IsSpellIng(); }, false, 15) > 0) == (stars > 0));
        field.Hero().doSkill({});
        field.Fall();
        CHECK(flowers().size() == 1);
        field.Rise();
        // Her fall left the flower standing; it is the rise that clears it away, before any time
        // has passed.
        CHECK(flowers().empty());
        field.Run(0.1f);
        CHECK(flowers().size() == 1);  // who has risen casts at once
        CHECK(field.log == "");
    }
}

TEST_CASE("Flowers grow where Vinomera's enemies fall near the wall, but only so many") {
    HeroTrial field(112, 10);
    const auto slay = [&](float x) {
        for (int i = 0; i < 80; ++i) field.Hero().Hit(field.Add(101, {x, 5.4f}), 1e15f);
        return field.arena->Allies().Allies<EntityMagicFlowerDead>().size();
    };
    CHECK(slay(4) == 0);
    // Of 80 deaths near the wall three flowers remain, and as many deaths at x = 4 gave none, so
    // place and limit are both held.
    CHECK(slay(-1) == 3);
}

TEST_CASE("Fog poisons whoever is in range, and all shoot faster for a while, whatever becomes of Vinomera") {
    HeroTrial field(112, 10);
    // Called during the run to keep the enemy at its place, so the poison ends by time and not by
    // a walk.
    const auto hold = [&] { field.First().GetNode().SetWorldPosition({-1, 5.4f}); };
    field.Add(101, {-1, 5.4f});
    // Until gives the time that passed. The epsilon is relative, so about 0.8 either way of 15 is
    // accepted.
    CHECK(field.Until([&] { return field.EnemyHas("DuwuDamage"); }, false, 20) == doctest::Approx(15).epsilon(0.05));
    CHECK(field.EnemyHas("DuwuMoveSpeed"));
    field.Run(5.2f, hold);
    CHECK_FALSE(field.EnemyHas("DuwuDamage"));
    CHECK(field.Arp().Combat().HaveBuff("DuAttackSpeedAdd"));
    field.Fall();
    CHECK(field.Arp().Combat().HaveBuff("DuAttackSpeedAdd"));
    field.Run(9);
    CHECK_FALSE(field.Arp().Combat().HaveBuff("DuAttackSpeedAdd"));
}

TEST_CASE("Who walks out of the fog stays poisoned") {
    HeroTrial field(112, 10);
    field.Add(101, {-1, 5.4f});
    REQUIRE(field.Until([&] { return field.EnemyHas("DuwuDamage"); }, false, 20) > 0);
    field.Run(2, [&] { field.First().GetNode().SetWorldPosition({6, 5.4f}); });
    CHECK(field.EnemyHas("DuwuDamage"));
}

TEST_CASE("Whoever stands beside the target of Vinomera's flowers suffers what that one does") {
    const auto suffers = [](float avoided) {
        HeroTrial field(112, 10, Casts::ByTest);
        // Sealed, so that Arp's own shots don't mix with the damage that is measured.
        field.Arp().SetTowerSeal();
        EntityEnemy& target = field.Bring(-2);
        EntityEnemy& beside = field.Bring(-1, 6.4f);
        target.Combat().Attributes()->AvoRate().SetBase(avoided);
        field.Cast(0.8f);
        return beside.MaxHP() - beside.HP();
    };
    const float usual = suffers(0);
    CHECK(usual > 0);
    // Only the target's avoidance differs, at -5 instead of 0. That the one beside it loses more
    // than twice as much shows that its damage follows what the target suffers.
    CHECK(suffers(-5) > 2 * usual);
}
