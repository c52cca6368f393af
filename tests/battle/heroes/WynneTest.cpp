/*
 * Checks hero 109: the field that pulls enemies together, whom it spares, and the current around
 * her. Pulling is measured by the enemies' world positions, mostly by y, since enemies who merely
 * walk are expected to keep theirs. Casts::ByTest leaves the moment of the cast to the case, which
 * matters where an enemy must be caught in the middle of something.
 */
#include "HeroTrial.h"

using namespace kelvrax;

TEST_CASE("Wynne's field draws enemies together and shocks them, even when she has fallen") {
    for (const int stars : {1, 10}) {
        CAPTURE(stars);
        HeroTrial field(109, stars, Casts::ByTest);
        EntityEnemy& above = field.Bring(3, 7);
        EntityEnemy& below = field.Bring(3, 3);
        const auto apart = [&] { return above.GetNode().WorldPosition().y - below.GetNode().WorldPosition().y; };
        const float before = apart();
        field.Cast(2.5f);
        // They start at y = 7 and y = 3, so about 4 apart, and must have come closer by more than
        // 2.
        CHECK(apart() < before - 2);
        CHECK_FALSE(above.Combat().CanMove());
        // The field is already there, and has to go on hurting without her.
        field.Hero().OnDead(true);
        const float health = above.HP();
        field.Run(0.7f);
        CHECK(above.HP() < health);
        CHECK(Has(above, "CiChangVertigo"));
        CHECK((above.Attribute(AttributeType::AvoRate) < 0) == (stars == 10));  // evolved, it suffers more
    }
}

TEST_CASE("Wynne's field draws nobody out of her team's reach") {
    HeroTrial field(109, 1, Casts::ByTest);
    EntityEnemy& enemy = field.Bring(-1);
    SkillCast& magnet = *field.arena->Casts().GetSlimeSkillBtnItem(109);
    magnet.SetSilence(false);
    REQUIRE(magnet.Release());
    field.Run(2.9f);
    // From x = -1 it was really drawn outwards, and InReach holds the limit of that pull.
    CHECK(enemy.GetNode().WorldPosition().x > 0);
    CHECK(enemy.InReach());
}

TEST_CASE("Wynne's field draws no boss that is just entering") {
    HeroTrial field(109, 1, Casts::ByTest);
    EntityEnemy& god = field.Add(1206, {3, 7});
    field.Cast(1);
    CHECK(god.GetNode().WorldPosition().y == 7);
    field.Run(1.5f);
    // The same cast takes hold once the boss has come in, so it was spared before only for its
    // entrance.
    CHECK(god.GetNode().WorldPosition().y < 7);
}

TEST_CASE("Wynne's field draws nobody who does something else just now, nor ghosts and skulls, but disarms them") {
    constexpr int Duke = 806, Butcher = 905, Skull = 1107, Messenger = 1105;
    struct Case {
        // The wait called before sets the moment of the cast, so that each kind is met while it is
        // busy with something of its own.
        int kind;
        float x, before;
    };
    for (const auto& [kind, x, before] : {Case{Duke, 2, 0.1f}, {Butcher, 5, 4.2f}, {Skull, 2, 1}, {Messenger, 2, 3}}) {
        CAPTURE(kind);
        HeroTrial field(109, 1, Casts::ByTest);
        EntityEnemy& enemy = field.Add(kind, {x, 7});
        field.Run(before);
        field.Cast(0.9f);
        CHECK(enemy.GetNode().WorldPosition().y == 7);
        CHECK_FALSE(enemy.CanAttack());
        // It may still walk, so only its attack is taken away.
        CHECK(enemy.Combat().CanMove());
    }
}

TEST_CASE("Current runs through who is within Wynne's reach, her shots burst, and her net catches all") {
    HeroTrial field(109, 10, Casts::ByTest);
    EntityEnemy& near = field.Bring(-1);
    EntityEnemy& far = field.Bring(7);
    field.Run(0.3f);
    for (const char* lent : {"Electromagnetic", "DianAttackReduce"}) {
        CHECK(Has(near, lent));
        CHECK_FALSE(Has(far, lent));
    }
    bool caught = false, paralysed = false;
    // These buffs may come and go within the 17 seconds, so each step looks for them and one
    // sighting is enough.
    field.Run(17, [&] {
        for (EntityEnemy* enemy : field.Enemies()) {
            caught = caught || Has(*enemy, "ElectromagneticCatch");
            paralysed = paralysed || Has(*enemy, "ElectromagneticParalysis");
        }
    });
    CHECK(caught);
    CHECK(paralysed);
    field.FallAndRise();
}
