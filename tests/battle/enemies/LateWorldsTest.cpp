// Alchemy Town, the Eternal Garden and the Great Snow Wall: whole lives, and what single kinds do.
#include "LiveThrough.h"
#include "battle/shots/EntityThrown.h"
#include "battle/shown/EntityLineRenderer.h"
#include "engine/app/Stage.h"

using namespace kelvrax;

namespace {

// The loop over whole lives leaves Clone out, so clones are met only through the valkyrie that
// calls them. Seed lies far above what that loop keeps: 110021 less 10000 is still 100021.
constexpr int Valkyrie = 1506, Clone = 1507, King = 1606, Seed = 110021;

// Nobody else comes, and nobody shoots.
struct Calm : EnemyField {
    // The field goes on to its next wave before any time has run, so Enemies() holds just what a
    // test adds and what that calls. The seal keeps the hero from shooting by itself, while Hit,
    // called by hand as in Wound, still works.
    Calm() : EnemyField({101}) {
        Wave().doNextWave();
        Hero().SetTowerSeal();
    }
    // DieNow takes an enemy off this list at once: the valkyrie's copies go from 2 to 1 with no
    // time run in between.
    int Count(int kind) { return static_cast<int>(std::ranges::count(Enemies(), kind, &EntityEnemy::EnemyId)); }
};
// Here left is a share of MaxHP, so 0.4 leaves 40%. The base must be set first: the hit for 1 that
// follows is what lets an enemy react to its low health.
void Wound(EnemyField& field, EntityEnemy& enemy, float left) {
    enemy.Combat().Attributes()->HealthPoint().SetBase(enemy.MaxHP() * left);
    field.Hero().Hit(enemy, 1);
}

}  // namespace

TEST_CASE("Machines, eternal guards and snow people come, strike and die, and leave nothing on the heroes") {
    LoadGameTables();
    for (const EnemyData& kind : GetData<DataEnemy>().GetAllEnemyData()) {
        // Ids above 10000 are judged without their 10000, but LiveThrough gets them whole: 11405
        // counts as 1405, passes, and lives as 11405.
        const int id = kind.Id > 10000 ? kind.Id - 10000 : kind.Id;
        if (id <= 1400 || id >= 1700 || id == Clone) continue;
        CAPTURE(kind.Type);
        LiveThrough(kind.Id);
    }
}

TEST_CASE("A golem guardian takes hits of those near it") {
    LoadGameTables();
    // Both are put back in place at each step, since they would walk apart otherwise. The guardian
    // is held at a height of 4 + apart - 1, so the two are 1 or 3 apart in y and 1 in x: about 1.4
    // units, where it must help, and 3.2, where it must not.
    for (const float apart : {2.f, 4.f}) {
        EnemyField field({101});
        field.Wave().doNextWave();
        EntityEnemy& soldier = field.Add(1401, {0, 4});
        EntityEnemy& guardian = field.Add(1404, {1, 4 + apart});
        bool taken = false;
        field.Run(8, [&] {
            soldier.GetNode().SetWorldPosition({0, 4});
            guardian.GetNode().SetWorldPosition({1, 4 + apart - 1});
            // The effect may be over before the eight seconds are, so it is enough to have seen it
            // once.
            taken = taken || guardian.GetBuffEffectItem("DamageTransfer2");
        });
        CHECK(taken == (apart < 3));
    }
}

TEST_CASE("A hit that flies to the golem guardian arrives though who was struck has fallen") {
    LoadGameTables();
    EnemyField field({101});
    field.Wave().doNextWave();
    EntityEnemy& soldier = field.Add(1401, {0, 4});
    EntityEnemy& guardian = field.Add(1404, {1, 5});
    const auto flies = [] {
        return std::ranges::any_of(engine::Stage::Entities().Shown(),
                                   [](engine::View* shown) { return dynamic_cast<EntityThrown*>(shown); });
    };
    // Short steps, so that the loop ends while the thing is still in the air; after 24 seconds
    // without one the test gives up.
    for (int i = 0; i < 600 && !flies(); ++i) field.Run(0.04f);
    REQUIRE(flies());
    CHECK(!guardian.GetBuffEffectItem("DamageTransfer2"));
    // The order matters: the soldier falls after the hit has set out and before it arrives, which
    // the check above has made sure of.
    soldier.DieNow();
    field.Run(0.5f);
    CHECK(guardian.GetBuffEffectItem("DamageTransfer2"));
}

TEST_CASE("Sages repair who is badly wounded, but not themselves") {
    LoadGameTables();
    for (const int kind : {1403, 1503}) {
        Calm field;
        EntityEnemy& sage = field.Add(kind, {5, 6});
        EntityEnemy& wounded = field.Add(101, {5, 4});
        EntityEnemy& hale = field.Add(101, {5, 3});
        // The sage is wounded as badly as the other one, so good health can't be the reason why it
        // gets no repair.
        Wound(field, sage, 0.2f);
        Wound(field, wounded, 0.2f);
        field.Run(8.1f);
        CHECK(wounded.Combat().HaveBuff("AlchemicalSageRepair"));
        CHECK(!hale.Combat().HaveBuff("AlchemicalSageRepair"));
        CHECK(!sage.Combat().HaveBuff("AlchemicalSageRepair"));
    }
}

TEST_CASE("A golem that runs hot is faster, and who throws it back ends that") {
    LoadGameTables();
    EnemyField field({101});
    field.Wave().doNextWave();
    EntityEnemy& golem = field.Add(1405, {1.5f, 5});
    // Read before any time runs, while it is still cool. The heat must later be taken off without
    // a trace, as the speed is compared for equality.
    const float speed = golem.AttackSpeed();
    for (int i = 0; i < 600 && golem.AttackSpeed() <= speed; ++i) field.Run(0.1f);
    REQUIRE(golem.AttackSpeed() > speed);
    const float x = golem.GetNode().WorldPosition().x;
    golem.OnKnockBackByWaveGround(1);
    field.Run(0.1f);
    CHECK(golem.AttackSpeed() == speed);
    // The wave cools it but doesn't move it: a larger x would mean that it was thrown away from
    // the wall.
    CHECK(golem.GetNode().WorldPosition().x <= x);
}

TEST_CASE("No ray is seen of who is swallowed in the midst of it, until it is free") {
    LoadGameTables();
    for (const int kind : {1405, 1505}) {
        CAPTURE(kind);
        EnemyField field({101});
        field.Wave().doNextWave();
        EntityEnemy& caster = field.Add(kind, {1, 5});
        // A ray counts only if its renderer is shown and its line is running. The search starts at
        // the stage's root, so it doesn't matter whose child the ray is.
        const auto rays = [] {
            const auto lines = engine::Stage::Entities().Root().GetAllInChildren<EntityLineRenderer>();
            return std::ranges::count_if(lines, [](const EntityLineRenderer* line) {
                return line->Shown() && line->GetNode().Get<engine::Line>()->Running();
            });
        };
        for (int i = 0; i < 900 && rays() == 0; ++i) field.Run(0.1f);
        REQUIRE(rays() == 1);
        // The same ray is looked at twice: after five seconds inside there must be none, and 0.1
        // seconds after the caster is free it must be back. The bool is compared as a number, 0 or
        // 1.
        for (const bool swallowed : {true, false}) {
            caster.IsEaten = swallowed;
            caster.GetNode().SetActive(!swallowed);
            field.Run(swallowed ? 5 : 0.1f);
            CHECK(rays() == !swallowed);
        }
    }
}

TEST_CASE("Only waves throw the war machine and the nether's dead back") {
    LoadGameTables();
    for (const int kind : {1406, 1101}) {
        CAPTURE(kind);
        Calm field;
        EntityEnemy& enemy = field.Add(kind, {3, 6});
        // Gives the change of x within a second of the push. Walking makes x smaller, so zero or
        // less means that the push did nothing, and more than 1 that it outweighed the walk.
        const auto moves = [&](auto push) {
            const float before = enemy.GetNode().WorldPosition().x;
            push();
            field.Run(1);
            return enemy.GetNode().WorldPosition().x - before;
        };
        field.Run(2);
        CHECK(moves([&] { enemy.OnKnockBack(2); }) <= 0);
        // The shot was refused without the immunity being set.
        CHECK(!enemy.Immune(ActionControlType::ImmuneKnockBack));
        CHECK(moves([&] { enemy.OnKnockBackByWaveGround(2); }) > 1);
        // Once more after the wave, which must not have opened the way for ordinary pushes.
        CHECK(moves([&] { enemy.OnKnockBack(2); }) <= 0);
    }
}

TEST_CASE("The valkyrie's copies are two, and come again") {
    LoadGameTables();
    Calm field;
    EntityEnemy& valkyrie = field.Add(Valkyrie, {5, 5});
    field.Run(3);
    CHECK(field.Count(Clone) == 0);
    // No time runs between the blows, so the copies have to come with the hit itself. Each round
    // sets the health back to 40% first.
    for (int i = 0; i < 9 && field.Count(Clone) == 0; ++i) Wound(field, valkyrie, 0.4f);  // it may parry
    CHECK(field.Count(Clone) == 2);
    for (EntityEnemy* enemy : field.Enemies())
        if (enemy->EnemyId() == Clone) {
            CHECK(enemy->MaxHP() < valkyrie.MaxHP());
            enemy->DieNow();
            // One copy is left alive on purpose: after 12 seconds there must be two again, not
            // three.
            break;
        }
    CHECK(field.Count(Clone) == 1);
    field.Run(12.1f);
    CHECK(field.Count(Clone) == 2);
    field.Run(20);
    CHECK(!valkyrie.IsDead());  // it is furious, but fights on
}

TEST_CASE("The behemoth's ball takes hits, and bursts without harm when it breaks") {
    LoadGameTables();
    for (const bool broken : {false, true}) {
        EnemyField field({101});
        field.Wave().doNextWave();
        EntityEnemy& behemoth = field.Add(1604, {5.5f, 5});
        const auto ball = [&] { return behemoth.Combat().CurrenExtraShield().Value(); };
        // How far the point that is aimed at lies before the body, on the side of the wall. The
        // ball moves it forward by more than 0.7; without the ball both have the same x.
        const auto aimedBefore = [&] {
            return behemoth.GetNode().WorldPosition().x - behemoth.HarmPoint().WorldPosition().x;
        };
        CHECK(ball() > 0);
        CHECK(aimedBefore() > 0.7f);
        CHECK(!behemoth.CanConnectAlliance());
        if (broken) {
            behemoth.ReceiveShare(ball() * 2, false);  // hits on others break it, too
            CHECK(behemoth.CanConnectAlliance());
        } else {
            // Reset fills the shield up to its maximum, so the maximum has to be raised first.
            // With this much the heroes, who do shoot here, can't break the ball on the way.
            behemoth.Combat().CurrenExtraShield().SetMaxValue(1e12f);
            behemoth.Combat().CurrenExtraShield().Reset();
        }
        const float wall = field.arena->Towers().entityPlayer()->GetWallPointX(), near = wall + 1.5f;
        for (int i = 0; i < 300 && behemoth.GetNode().WorldPosition().x > wall + 2; ++i) field.Run(0.1f);
        CHECK((ball() > 0) == !broken);  // it keeps the ball until it is close
        // Only now, when the ball has been seen two units from the wall; the harm is measured over
        // the last half unit, down to 1.5.
        field.Unshield();
        // The lowest share of health seen in any step. It stays 1 if the heroes are never hurt, as
        // they must be if the ball was broken before.
        float least = 1;
        for (int i = 0; i < 300 && behemoth.GetNode().WorldPosition().x > near; ++i)
            field.Run(0.1f, [&] { least = std::min(least, field.Hero().HP() / field.Hero().MaxHp()); });
        CHECK(ball() <= 0);
        CHECK(aimedBefore() == doctest::Approx(0));
        CHECK((least < 1) == !broken);
    }
}

TEST_CASE("Who falls under a lich's shield walks on to the wall, of whatever people it is") {
    LoadGameTables();
    for (const int kind : {1601, 403, 603}) {  // the last one survives its first death elsewhere
        CAPTURE(kind);
        EnemyField field({101});
        field.Wave().doNextWave();
        // The enemy may be gone for good while the loop below still asks for it; the Ref then
        // becomes false, where a plain reference would dangle.
        const engine::Ref<EntityEnemy> soldier(field.Add(kind, {4, 5}));
        EntityEnemy& lich = field.Add(1607, {6, 5});
        field.Run(0.2f);
        REQUIRE(soldier->Combat().HaveBuff("NecroLichFrostShiedAvo"));
        CHECK(!lich.Combat().HaveBuff("NecroLichFrostShiedAvo"));
        // The lich falls first, so its shield has to work on without it.
        lich.DieNow();
        soldier->DieNow();
        CHECK(!soldier->IsDead());
        CHECK(!soldier->CanAttacked());
        CHECK(field.Enemies().empty());  // no skill finds it any more
        field.Run(0.2f);
        CHECK(soldier->Marks().Shows("NecroLichFrostShiedAvo"));  // in its ice
        field.Unshield();
        const float health = field.Hero().HP();
        for (int i = 0; i < 200 && soldier && !soldier->IsDead(); ++i) field.Run(0.1f);
        CHECK((!soldier || soldier->IsDead()));
        CHECK(field.Hero().HP() < health);
    }
}

TEST_CASE("A seed of nature, which can't walk, dies at once though a lich shields it") {
    LoadGameTables();
    Calm field;
    EntityEnemy& seed = field.Add(110021, {5, 4});
    seed.Combat().AddBuff({.BuffName = "NecroLichFrostShiedAvo", .Value1 = 0.1f, .Duration = 5});
    // No lich is here and the buff was put on by hand. Without it the death below would prove
    // nothing.
    REQUIRE(seed.Combat().HaveBuff("NecroLichFrostShiedAvo"));
    seed.DieNow();
    CHECK(seed.IsDead());
}

TEST_CASE("A lich shields nobody while it is held, nor on its own last way") {
    LoadGameTables();
    Calm field;
    EntityEnemy& lich = field.Add(1607, {6, 5});
    // Held before the soldier comes, for three seconds: after 2 there is no shield yet, after 3.2
    // there is.
    lich.Combat().AddBuff({.BuffName = "Vertigo", .Duration = 3});
    EntityEnemy& soldier = field.Add(1601, {5, 4});
    field.Run(2);
    CHECK(!soldier.Combat().HaveBuff("NecroLichFrostShiedAvo"));
    field.Run(1.2f);
    CHECK(soldier.Combat().HaveBuff("NecroLichFrostShiedAvo"));
    lich.Combat().AddBuff({.BuffName = "NecroLichFrostShiedAvo", .Value1 = 0.1f, .Duration = 5});
    lich.DieNow();
    REQUIRE(!lich.IsDead());
    bool again = false;
    // Time for the soldier's earlier shield to run out. One seen in the five seconds after that
    // would be new.
    field.Run(4.5f);
    field.Run(5, [&] { again = again || soldier.Combat().HaveBuff("NecroLichFrostShiedAvo"); });
    CHECK(!again);
}

TEST_CASE("The white night king lives on its people, and raises them again") {
    LoadGameTables();
    Calm field;
    for (const float y : {3.f, 4.f, 5.f}) field.Add(1601, {5, y});
    // Read before the king comes, since he uses his people up.
    const float each = field.First().MaxHP();
    EnemyElement seed = EnemyElement::Create(field.First().Element().Spawn, GetData<DataEnemy>().GetEnemyData(Seed));
    seed.WorldGameEnemyId = 1601;
    const float its = EnemyField::Harden(*field.Wave().CreateEnemy(std::move(seed), {4, 6})).MaxHP();
    EntityEnemy& king = field.Add(King, {6, 5});
    field.Run(0.2f);
    // Worked out with round numbers: three soldiers of 100 and a seed of 50 make 350, of which he
    // gets 30%, 105.
    CHECK(king.Combat().CurrentExtraHp().MaxValue() == doctest::Approx((each * 3 + its) * 0.3f));
    field.Run(2.5f);
    CHECK(field.Enemies().size() == 1);
    // A maximum of 0 and then Reset leave him no extra hit points, so that the wound finds only
    // his own health.
    king.Combat().CurrentExtraHp().SetMaxValue(0);
    king.Combat().CurrentExtraHp().Reset();
    Wound(field, king, 0.4f);
    field.Run(1.5f);
    // Four were used up, but only the three soldiers return; the seed doesn't, not even as the
    // 1601 written into its element.
    CHECK(field.Count(1601) == 3);
    CHECK(field.Count(Seed) == 0);
}
