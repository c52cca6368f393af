/*
 * Follows the hero with id 120 through its cast, its lasting wind and the flares that fallen
 * enemies leave. Effects on the team are read from Arp or from all heroes, those on enemies from
 * buffs. Several cases let the hero fall and then look for what must end with it. Enemies are
 * often added and struck down without time running, so that the flares can be counted before they
 * fade.
 */
#include <doctest/doctest.h>

#include "HeroTrial.h"
#include "battle/controls/AllianceControl.h"
#include "battle/zones/EntitySolaxSolarFlare.h"

using namespace kelvrax;

TEST_CASE("Solax's light strengthens all as long as it lasts, and more with its stars") {
    for (const int stars : {0, 10}) {
        CAPTURE(stars);
        HeroTrial field(120, stars);
        // These three read Arp rather than the caster, so they show that the light reaches others.
        const auto lit = [&] { return field.Arp().Combat().HaveBuff("SolaxNoCriticalDamageAdd"); };
        const auto tougher = [&] { return field.Arp().Attribute(AttributeType::ExtraDamageResistanceSefSkill) > 0; };
        const auto size = [&] { return field.Arp().Find<engine::Node>("imgIcon")->Scale().x; };
        field.Run(18);  // it has cast for the first time, and that is over
        CHECK_FALSE(lit());
        CHECK_FALSE(tougher());
        CHECK(size() == 1);
        field.Hero().doSkill({});
        // No time has run since the cast, so buff and size must change at once.
        CHECK(lit());
        CHECK(size() == 1.1f);
        CHECK(tougher() == (stars == 10));
        field.Fall();
        CHECK_FALSE(lit());
        CHECK_FALSE(tougher());
        CHECK(field.log == "");
    }
}

TEST_CASE("The wind of the sun burns and slows whoever is in range, unless Solax lies") {
    HeroTrial field(120, 10);
    EntityEnemy& near = field.Add(101, {-1, 5.4f});
    EntityEnemy& far = field.Add(101, {12, 5.4f});
    field.Run(0.2f);
    for (const char* harm : {"SolaxZhuoshao", "SolaxSolarWind"}) {
        CHECK(near.Combat().HaveBuff(harm));
        CHECK_FALSE(far.Combat().HaveBuff(harm));
    }
    field.Fall();
    CHECK_FALSE(near.Combat().HaveBuff("SolaxZhuoshao"));
    CHECK(field.Brought() == 0);
    field.Rise();
    CHECK(near.Combat().HaveBuff("SolaxZhuoshao"));
    // The one thing brought must be back after rising, along with the burn.
    CHECK(field.Brought() == 1);
}

TEST_CASE("Who falls near the wall may leave a solar flare, and each one warms the team") {
    HeroTrial field(120, 10);
    const auto flares = [&] { return field.arena->Allies().Zones<EntitySolaxSolarFlare>().size(); };
    const auto slay = [&](float x, int enemies) {
        // Each enemy is struck down the moment it is added, so all 60 fall before a flare can
        // fade. Near the wall exactly three flares must be left by them.
        for (; enemies > 0; --enemies) field.Hero().Hit(field.Add(101, {x, 5.4f}), 1e15f);
    };
    slay(2, 60);
    CHECK(flares() == 0);
    slay(-1.5f, 60);
    CHECK(flares() == 3);
    for (EntityTower* tower : field.arena->Towers().All()) {
        CHECK(tower->Combat().HaveBuff("SolaxRegeneration"));
        CHECK(tower->Combat().HaveBuff("SolaxFinalDamageAdd"));
    }
    field.Run(7);
    CHECK(flares() == 0);
    slay(-1.5f, 60);  // stronger again, but not for longer
    // The buff was already running, and new flares must not start its time afresh.
    CHECK(field.Arp().Combat().GetBuffRemainDuration("SolaxFinalDamageAdd") < 4);
}

TEST_CASE("Flares weaken whoever stands on them, giants too") {
    HeroTrial field(120, 10);
    for (int fallen = 0; fallen < 60; ++fallen) field.Hero().Hit(field.Add(101, {-1.5f, 5.4f}), 1e15f);
    const auto flares = field.arena->Allies().Zones<EntitySolaxSolarFlare>();
    // The health loss needs two flares that meet, so one would prove nothing.
    REQUIRE(flares.size() > 1);
    EntityEnemy& giant = field.Add(1304, flares[0]->GetNode().WorldPosition());
    giant.GetNode().SetScale({2, 2, 1});
    field.Run(1.1f);
    CHECK(giant.Combat().HaveBuff("SolarFlareReduceMaxHP"));
}
