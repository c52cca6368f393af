/*
 * Checks the spell and the ghosts of hero 107, and then the ghosts by themselves. The first two
 * cases let deaths and casts do the work on a HeroTrial. The last one summons a ghost directly,
 * with a touch callback that records whom it reaches, so its choice of target can be seen without
 * the hero.
 */
#include "HeroTrial.h"
#include "battle/allies/EntityGhost.h"
#include "battle/controls/AllianceControl.h"
#include "battle/perks/Phase.h"

using namespace kelvrax;

TEST_CASE("Yolanda's spell strikes the whole road, and with more stars she curses who comes near") {
    for (const int stars : {1, 10}) {
        CAPTURE(stars);
        HeroTrial field(107, stars, Casts::ByTest);
        EntityEnemy& near = field.Bring();
        EntityEnemy& far = field.Bring(7);
        field.Cast(0.3f);
        CHECK(far.HP() < far.MaxHP());
        CHECK(Has(far, "DarkForbiddenSpell") == (stars == 10));
        CHECK(Has(near, "DarkCurse") == (stars == 10));
        CHECK_FALSE(Has(far, "DarkCurse"));
        field.FallAndRise();
    }
}

TEST_CASE("Deaths make Yolanda darker and let ghosts rise, a few at a time") {
    HeroTrial field(107, 10, Casts::ByTest);
    const auto ghosts = [&] { return field.arena->Allies().Allies<EntityGhost>(); };
    field.Slay(40);
    CHECK(Has(field.Hero(), "DarkEnergyAmplification"));
    field.Run(2);
    // Forty deaths, but only three ghosts at once.
    REQUIRE(ghosts().size() == 3);
    CHECK(ghosts().front()->AttackSpeed() == doctest::Approx(1.3f));
    field.FallAndRise();
    CHECK(ghosts().empty());
    CHECK_FALSE(Has(field.Hero(), "DarkEnergyAmplification"));
}

TEST_CASE("Ghosts haunt who taunts before who is nearer, and nobody who can't be attacked") {
    EnemyField field({101});
    // Sealed, so that she doesn't shoot the two enemies while the ghost chooses.
    field.Hero().IsSeal = true;
    EntityEnemy &near = field.Add(101, {0, 5.4f}), &taunts = field.Add(101, {1.5f, 5.4f});
    std::vector<EntityEnemy*> touched;
    const auto haunt = [&] {
        touched.clear();
        // The ghost starts 0.2 from near and 1.3 from taunts, so by distance alone near comes
        // first.
        const auto ghost = field.arena->Lasting().Summon<EntityGhost>(
            {0.2f, 5.4f}, {.seconds = 8, .touch = [&](EntityEnemy& enemy) { touched.push_back(&enemy); }});
        field.Run(2.8f, [&] {  // a blow, and its way
            near.GetNode().SetWorldPosition({0, 5.4f});
            taunts.GetNode().SetWorldPosition({1.5f, 5.4f});
        });
        // Its 8 seconds aren't over after 2.8, and a ghost left behind would write into the next
        // round's list.
        ghost->End();
        return touched.empty() ? nullptr : touched.front();
    };
    CHECK(haunt() == &near);
    taunts.IsFristAttack = true;
    CHECK(haunt() == &taunts);
    taunts.AddStateCantBulletAttack(60, "");
    // Either near or nobody is accepted; only the one that can't be attacked is ruled out.
    CHECK(haunt() != &taunts);
}
