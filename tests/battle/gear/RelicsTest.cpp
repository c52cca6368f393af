// What relics do in a battle, with their numbers.
#include <doctest/doctest.h>

#include "../enemies/EnemyField.h"
#include "battle/combat/DamageAction.h"
#include "battle/records/Loot.h"

using namespace kelvrax;

namespace {

// Guard and Main share the number 101 but are keys to different tables: Guard and King are kinds
// of enemies, Main and Second are ids of heroes.
constexpr int Guard = 101, King = 106, Main = 101, Second = 104;

struct RelicField : EnemyField {
    explicit RelicField(const Trial::Numbered& relics)
        : EnemyField(Trial{.team = {Main, Second}, .foes = {Guard}, .gear = Trial::Gear({}, relics)}) {}

    EntityTower& Hero(int id) { return *arena->Towers().GetEntityTower(id); }
    // The second hero deals the blow with a base of 100, and the result is what was really dealt,
    // so whatever the relics add shows in the number.
    float Strike(EntityEnemy& enemy) {
        return DamageActionEx::Create(&Hero(Second).Combat(), &enemy.Combat(), 100.f).ApplyDamage();
    }
};

}  // namespace

TEST_CASE("Who rises has the dragon's shield again, however soon") {
    LoadGameTables();
    RelicField field({{204002, 15}});
    // All three signs must hold together: a shield of at least a tenth of the maximum health, the
    // bonus to critical damage, and a stack of the attack boost. Losing one of them is enough to
    // count as unguarded.
    const auto guarded = [&](int id) {
        const EntityTower& hero = field.Hero(id);
        return hero.Attribute(AttributeType::ShieldValue) >= 0.1f * hero.MaxHp() &&
               hero.Attribute(AttributeType::CriticalDamageFinalRateBySelf) > 0 &&
               hero.Combat().GetBuffStackCount("DragonHeartShieldAttackBoost") > 0;
    };
    CHECK((guarded(Main) && guarded(Second)));
    // Far more than any shield holds, so it is empty. The short run after it lets the battle
    // notice before the check.
    field.Hero(Second).Combat().CurrentShield().Minus(1e12f);
    field.Run(0.1f);
    CHECK_FALSE(guarded(Second));

    for (const int id : {Main, Second}) field.Hero(id).OnDead(true);
    field.arena->Towers().ReviveTower(1);  // in the same frame, as after a pause
    CHECK((guarded(Main) && guarded(Second)));
    field.Hero(Second).OnDead(true);
    field.Hero(Second).ReviveTower(1);
    // A single hero is raised in two steps, and the shield is only looked for after the second.
    field.Hero(Second).ResetOnRevive();
    CHECK(guarded(Second));
}

TEST_CASE("The dragon's shield is a share of the health that the world leaves") {
    LoadGameTables();
    constexpr int WithoutEarth = 17;  // heroes have a fifth of theirs
    EnemyField field(Trial{.team = {Main, Second}, .world = WithoutEarth, .gear = Trial::Gear({}, {{204002, 15}})});
    const auto look = [&] {
        field.Run(0.1f);
        for (EntityTower* hero : field.arena->Towers().All()) {
            const auto shield = hero->Combat().GetBuffsByName("DragonHeartShieldInitShield");
            // Exactly one such buff may exist, also on the second look: a rise that added another
            // beside the old one would fail here. It also guards the access to shield[0] below.
            REQUIRE(shield.size() == 1);
            CHECK(shield[0]->GetValue() == doctest::Approx(0.1 * hero->MaxHp()));
        }
    };
    look();
    for (EntityTower* hero : field.arena->Towers().All()) hero->OnDead(true);
    field.arena->Towers().ReviveTower(1);
    look();
}

TEST_CASE("Only bosses lose health to the dragon's blade, once, and are hit harder") {
    LoadGameTables();
    const auto struck = [](int kind, const Trial::Numbered& relics) {
        RelicField field(relics);
        EntityEnemy& enemy = field.Add(kind, {12, 5});
        // Added before the maximum is read, so that the ratio at the end holds only what the two
        // blows changed.
        enemy.Combat().AddBuff({.BuffName = "WorldEffectEnemyMaxHp", .Value1 = 30});
        // The order of the two declarations matters: the maximum is read first, then the blow
        // lands that may lower it.
        const float before = enemy.MaxHP(), damage = field.Strike(enemy);
        // A second blow must change nothing more. Were the loss taken twice, the ratio would be
        // near 0.88 and not 0.94.
        field.Strike(enemy);
        return std::pair(damage, enemy.MaxHP() / before);
    };
    const Trial::Numbered blade{{204001, 15}};
    CHECK(struck(King, blade).first == doctest::Approx(struck(King, {}).first + 15));
    CHECK(struck(King, blade).second == doctest::Approx(0.94));
    CHECK(struck(Guard, blade) == struck(Guard, {}));
}

TEST_CASE("Kills of a relic's element may drop half as many coins again") {
    LoadGameTables();
    const auto richer = [](int stars) {
        RelicField field({{201001, stars}, {201002, stars}, {201003, stars}, {201004, stars}, {201005, stars}});
        // Whether a kill drops more is a matter of chance, so the highest of a hundred kills is
        // kept for each kind of coin.
        Loot most;
        for (int i = 0; i < 100; ++i) {
            EntityEnemy& enemy = field.Add(Guard, {12, 5});
            field.Hero(Second).Hit(enemy, 1e20f);
            // Each kill starts from the same small purse, which is handed to the perks directly,
            // so the expected numbers are known: 2 and half again is 3, while 3 and half again is
            // 4.5, which counts as 5.
            Loot loot{.gold = 2, .silver = 3};
            field.arena->Towers().Tell(nullptr, [&](Perk& perk) { perk.OnLoot(&enemy, loot); });
            most = {std::max(most.gold, loot.gold), std::max(most.silver, loot.silver)};
        }
        return std::pair(most.gold, most.silver);
    };
    CHECK(richer(4) == std::pair(2, 3));
    // Five stars bring the silver only, ten the gold as well.
    CHECK(richer(5) == std::pair(2, 5));
    CHECK(richer(10) == std::pair(3, 5));
}
