// Each kind of enemy of the first worlds and of the orcs through a whole life, and what some of them do that others
// don't.
#include <doctest/doctest.h>

#include "LiveThrough.h"

using namespace kelvrax;

namespace {

// Those that others bring along come with them.
bool IsMeant(const EnemyData& kind) {
    // Ids above 10000 are judged like the same id without the 10000: 10101 counts as 101 and is
    // meant, while 10307 counts as 307 and is left out.
    const int id = kind.Id > 10000 ? kind.Id - 10000 : kind.Id;
    const bool early = id > 100 && id<1000, orc = id> 1700 && id < 1800;
    // The last id is compared as it stands in the table, not shortened, so 15006 isn't taken for
    // 5006.
    return ((early || orc) && id != 307 && id != 707 && id != 807 && id != 907) || kind.Id == 5006;
}

}  // namespace

TEST_CASE(
    "Whoever comes in the first worlds and from the orc camp walks, strikes and dies, and leaves nothing on the "
    "heroes") {
    LoadGameTables();
    for (const EnemyData& kind : GetData<DataEnemy>().GetAllEnemyData()) {
        if (!IsMeant(kind)) continue;
        // Placed after the filter, so a failure names the kind that was being lived through.
        CAPTURE(kind.Type);
        LiveThrough(kind.Id);
    }
}

TEST_CASE("A ready master of the desert calls the dead back, each time just one; held, it doesn't get ready") {
    LoadGameTables();
    // The same scene runs twice, and only the stun differs. The held master shows that the call
    // really needs its time to get ready.
    for (const bool held : {false, true}) {
        CAPTURE(held);
        EnemyField field({}, 3);
        field.Wave().doNextWave();  // nobody else dies, and nobody shoots
        field.Hero().SetTowerSeal();
        EntityEnemy& master = field.Add(304, {5, 6});
        // The stun is as long as the run of seven seconds below, so a held master comes out of it
        // without having got ready.
        if (held) master.Combat().AddBuff({.BuffName = "Vertigo", .Duration = 7});
        EntityEnemy& first = field.Add(301, {4, 5});
        // A Ref turns false once its enemy is gone, so both soldiers can be asked after without
        // touching them. The plain reference to the first may be used again only after that check.
        const engine::Ref<EntityEnemy> called(first);
        const engine::Ref<EntityEnemy> second(field.Add(301, {4, 4}));
        field.Run(7);
        REQUIRE(!master.IsDead());
        // Two die at once, one after the other; a single call may bring back the first of them and
        // must leave the second.
        first.DieNow();
        second->DieNow();
        field.Run(1.6f);
        CHECK(!second);
        // The cast is needed to compare a Ref with a bool. It has to be REQUIRE, since the lines
        // below use the soldier itself.
        REQUIRE(static_cast<bool>(called) == !held);
        if (held) continue;
        CHECK(!first.IsDead());
        CHECK(first.HP() > first.MaxHP() * 0.5f);
        CHECK(!first.CanDropItem());
    }
}

TEST_CASE("A desert master that is called back is as ready as it was") {
    LoadGameTables();
    EnemyField field({}, 3);
    field.Wave().doNextWave();  // nobody else dies, and nobody shoots
    field.Hero().SetTowerSeal();
    EntityEnemy& first = field.Add(304, {5, 6});
    const engine::Ref<EntityEnemy> second(field.Add(304, {5, 4}));
    // Both masters get ready in these seven seconds.
    field.Run(7);
    first.DieNow();
    field.Run(3);
    REQUIRE(!first.IsDead());
    // The second had called the first back, and now only the first is left to return the favour.
    // It has had three seconds since its fall and not another seven, so its readiness must have
    // outlasted its death.
    second->DieNow();
    field.Run(3);
    REQUIRE(second);
    CHECK(!second->IsDead());
}

TEST_CASE("Auras of enemies follow who is near, and go with their lender") {
    LoadGameTables();
    EnemyField field({101});
    field.Run(1);
    EntityEnemy& brave = field.Add(505, {5, 6});
    // One step away from the lender, while the other stands four steps away and must stay without
    // the aura.
    EntityEnemy& near = field.Add(101, {5, 5});
    EntityEnemy& far = field.Add(101, {5, 2});
    field.Run(0.3f);
    // The lender has a share in its own aura.
    CHECK(brave.Combat().HaveBuff("StormShelterDodge"));
    CHECK(near.Combat().HaveBuff("StormShelterDodge"));
    CHECK(!far.Combat().HaveBuff("StormShelterDodge"));
    brave.DieNow();
    field.Run(0.1f);
    CHECK(!near.Combat().HaveBuff("StormShelterDodge"));
}

TEST_CASE("An enemy starts once") {
    LoadGameTables();
    EnemyField field({101});
    field.Run(1);
    EntityEnemy& master = field.Add(504, {5, 6});
    // Add has already let the enemy start, with whatever that does to its range; a second start in
    // the next three frames would change it again.
    const float range = master.AttackRange;
    field.Run(0.1f);
    CHECK(master.AttackRange == range);
}

TEST_CASE("What single kinds do") {
    LoadGameTables();
    EnemyField field({101});
    // doctest builds the field anew for every SUBCASE, so none of them sees the enemies of
    // another.
    field.Run(1);

    SUBCASE("The lava's assassin survives its first death") {
        EntityEnemy& assassin = field.Add(603, {5, 6});
        // Twice its whole health, so that nothing but the rescue can explain why it stands.
        assassin.Combat().ReceiveOtherDamage(assassin.MaxHP() * 2, EnumTowerId::None);
        CHECK(!assassin.IsDead());
        CHECK(assassin.HP() > 0);
        // The first death leaves it under this guard. Taking it off by hand lets the second blow
        // count at once.
        assassin.Combat().RemoveBuff("GodDefend");
        assassin.Combat().ReceiveOtherDamage(assassin.MaxHP() * 2, EnumTowerId::None);
        CHECK(assassin.IsDead());
    }
    SUBCASE("Foot soldiers grow with their number, and shrink again") {
        EntityEnemy& soldier = field.Add(10101, {5, 6});
        field.Run(0.1f);
        // Measured while it is the only one of its kind here. A second one must raise the attack,
        // and its death must bring back just this value.
        const float alone = soldier.Attack();
        EntityEnemy& other = field.Add(10101, {5, 5});
        field.Run(0.1f);
        CHECK(soldier.Attack() > alone);
        other.DieNow();
        field.Run(0.1f);
        CHECK(soldier.Attack() == doctest::Approx(alone));
    }
    SUBCASE("The king's assassins leap closer, unless somebody holds them") {
        const auto leaps = [&](bool held) {
            bool leapt = false;
            for (int i = 0; i < 5; ++i) {
                EntityEnemy& assassin = field.Add(10103, {5, 6});
                if (held) assassin.Combat().AddActionControl("Test", ActionControlType::MoveForbid);
                // Looked at after every frame, because a leap lasts only for a moment. While it
                // leaps the assassin can't be attacked, and that is the sign used here.
                field.Run(2.5f, [&] { leapt |= !assassin.CanAttacked(); });
                // Removed before the next one comes, so that each of the five is judged by itself
                // and any single leap counts.
                assassin.Hide();
            }
            return leapt;
        };
        CHECK(leaps(false));
        CHECK_FALSE(leaps(true));
    }
    SUBCASE("The captain's cannons go down with it") {
        EntityEnemy& captain = field.Add(706, {5, 6});
        // The four cannons are there as soon as the captain is, before any frame has run.
        CHECK(field.Wave().Specials().size() == 4);
        field.Run(1);
        captain.DieNow();
        field.Run(2);
        CHECK(field.Wave().Specials().empty());
    }
    SUBCASE("The sled's rider rams the wall once and goes on by foot") {
        EntityEnemy& rider = field.Add(403, {5, 6});
        // Noted before the first frame, since the ram at the wall changes both for good.
        const float range = rider.AttackRange, speed = rider.MoveSpeed();
        CHECK(rider.SHP() > 0);
        field.Run(12);
        CHECK(rider.SHP() == 0);
        // The shield is used up by the ram; on foot the rider has half the range and is slower.
        CHECK(rider.AttackRange == range / 2);
        CHECK(rider.MoveSpeed() < speed);
    }
    SUBCASE("The sled breaks with its shield, also under hits on others") {
        EntityEnemy& rider = field.Add(403, {5, 6});
        const float speed = rider.MoveSpeed();
        // Takes exactly the shield that is left, by the way in which hits on others reach it, so
        // the sled has to break without a direct hit.
        rider.ReceiveShare(rider.SHP(), false);
        CHECK(rider.MoveSpeed() < speed);
    }
    SUBCASE("A master's shield is seen until it breaks, also under hits on others") {
        EntityEnemy& master = field.Add(204, {5, 6});
        CHECK(master.Marks().Shows("MagicShield"));
        master.ReceiveShare(master.SHP(), false);
        CHECK_FALSE(master.Marks().Shows("MagicShield"));
    }
}
