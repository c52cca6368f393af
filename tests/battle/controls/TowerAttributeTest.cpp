/*
 * Lets teams of heroes shoot at enemies placed by hand and checks whom they aim at, how many
 * bullets fly at an enemy about to die, and how strong a second shot is. Aims and bullets come
 * about only while the field runs, so each test sets up enemies and numbers first, runs it for a
 * while and then looks.
 */
#include "battle/controls/TowerAttribute.h"

#include <doctest/doctest.h>

#include "../enemies/EnemyField.h"
#include "battle/talents/GameTalentControl.h"

using namespace kelvrax;

namespace {

// Whom each hero of a team aims at, once all enemies stand before it
std::vector<EntityEnemy*> Aims(EnemyField& field) {
    field.Run(0.5f);
    std::vector<EntityEnemy*> aims;
    for (const auto& slot : field.arena->Towers().Slots()) aims.push_back(slot->currentAttackendEnemy());
    return aims;
}

}  // namespace

TEST_CASE("In harder chapters heroes share out their enemies") {
    using Targets = std::vector<EntityEnemy*>;
    for (const int world : {1, 101}) {
        CAPTURE(world);
        EnemyField field(Trial{.team = {101, 104, 108}, .world = world});
        const bool shares = world > 100;
        EntityEnemy& first = field.Add(101, {-1, 5});
        CHECK(Aims(field) == Targets{&first, &first, &first});
        // Drops the old aims, so the next run shows a fresh choice with both enemies there.
        for (const auto& slot : field.arena->Towers().Slots()) slot->ClearAttackEnemy();
        EntityEnemy& second = field.Add(101, {0, 5});
        // Shared out, each enemy gets one hero and the third hero is left without an aim, although
        // all three aimed at an enemy that stood alone.
        if (shares)
            CHECK(Aims(field) == Targets{&first, &second, nullptr});
        else
            CHECK(Aims(field) == Targets{&first, &first, &first});
        for (const auto& slot : field.arena->Towers().Slots()) slot->ClearAttackEnemy();
        // An enemy marked like this draws everybody, whether heroes share or not.
        second.IsFristAttack = true;
        CHECK(Aims(field) == Targets{&second, &second, &second});
    }
}

TEST_CASE("While a shot that should kill is in the air, nobody stands idle") {
    EnemyField field(Trial{.team = {101, 104, 108}, .world = 1});
    EntityEnemy& last = field.Add(101, {1, 5});
    last.Combat().Attributes()->HealthPoint().SetBase(1);
    last.ResetDamageBefore();
    // Short enough that no bullet has landed yet. One hit would do, and still all three heroes
    // have fired.
    field.Run(0.1f);
    REQUIRE_FALSE(last.IsDead());
    CHECK(field.arena->Towers().GetBulletCount() == 3);
    CHECK(last.BulletCount() == 3);
}

TEST_CASE("A second shot is harder from afar, but in the league") {
    for (const GameMode mode : {GameMode::Normal, GameMode::Champion}) {
        CAPTURE(mode);
        EnemyField field(Trial{.foes = {101}, .rules = mode});
        // A copy: the changes count only once SetFortress puts it back.
        MemberFortressDto numbers = field.arena->Talents().Fortress(101);
        numbers.doubleAttackChance = 1;
        numbers.doubleAttackDamagePercent = 0.5;
        field.arena->Talents().Team().SetFortress(101, numbers);
        AttributeComponent& hero = *field.Hero().Combat().Attributes();
        hero.Attack().SetBase(1000);
        // Without criticals and without a range bonus of the hero's own, the first two hits differ
        // only by what the second shot brings.
        hero.CriticalChance().SetBase(0);
        hero.RangeDamageMultiplier().SetBase(0);
        EntityEnemy& enemy = field.Add(101, {4, 5});
        enemy.Combat().Attributes()->HealthPoint().SetBase(1e6);
        enemy.ResetDamageBefore();
        std::vector<float> hits;
        float before = enemy.HP();
        field.Run(5, [&] {
            // A hit is read as a drop in hit points since the last call.
            if (enemy.HP() < before) hits.push_back(before - enemy.HP());
            before = enemy.HP();
        });
        REQUIRE(hits.size() >= 2);
        // The second shot is worth half of the first by its own numbers, so only an extra for
        // distance lifts it above 0.51.
        CHECK((hits[1] > hits[0] * 0.51f) == (mode == GameMode::Normal));
    }
}
