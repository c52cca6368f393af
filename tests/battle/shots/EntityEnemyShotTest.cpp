/*
 * Fires enemy shots directly at a hero who dodges, and measures what they still do to his health.
 * The first test looks for harm from the buffs, the second for the extra strike of strong attacks.
 * Other influences are kept out by forbidding enemies to move or attack.
 */
#include "battle/shots/EntityEnemyShot.h"

#include <doctest/doctest.h>

#include "../enemies/EnemyField.h"
#include "battle/enemies/Bring.h"

using namespace kelvrax;

TEST_CASE("Poison and lightning go on hurting whom a shot has reached, also who has dodged it") {
    constexpr int StormMaster = 504, Doctor = 803, SnakeMage = 1204, CalledSnake = 1208;
    for (const int kind : {StormMaster, Doctor, SnakeMage}) {
        CAPTURE(kind);
        EnemyField field({101});
        field.Wave().doNextWave();
        CombatEntity& hero = field.Hero().Combat();
        hero.Attributes()->DodgeRate().SetBase(100);
        field.Unshield();
        EntityEnemy* enemy = &field.Add(kind, {3, 0});
        // For this kind the shot comes from the snake that it calls, so the called one takes its
        // place.
        if (kind == SnakeMage) enemy = Bring(*enemy, CalledSnake, {3, 0});
        EntityEnemyShot::Shoot(*enemy, field.Hero(), {.value = 1, .buffs = enemy->BuffGroup(&field.Hero())});
        for (EntityEnemy* other : field.Enemies())
            other->Combat().AddActionControl("Test", ActionControlType::MoveForbid);
        bool hurt = false;
        // Remembers a wound from during the run, since the health may be full again at its end.
        field.Run(5, [&] { hurt |= !hero.CurrentHealth().IsFull(); });
        CHECK(hurt);
    }
}

TEST_CASE(
    "Strong attacks let shots strike twice, and the second can't be dodged either; bullets and bombs strike once") {
    // Returns the biggest loss, taken from the lowest health seen, so healing during the 4 seconds
    // doesn't hide it.
    const auto loses = [](std::string_view type, float strong) {
        EnemyField field({101});
        field.Wave().doNextWave();
        field.Hero().Combat().Attributes()->DodgeRate().SetBase(100);
        field.Unshield();
        EntityEnemy& enemy = field.Add(102, {3, 0});
        enemy.Combat().AddActionControl("Test", ActionControlType::AttackForbid);
        for (EntityEnemy* other : field.Enemies())
            other->Combat().AddActionControl("Test", ActionControlType::MoveForbid);
        enemy.OpenStrongAttackAbility(strong, 4);
        EntityEnemyShot::Shoot(enemy, field.Hero(), {.value = 100, .ignoreDodge = true}, {.type = type});
        float least = field.Hero().MaxHp();
        field.Run(4, [&] { least = std::min(least, field.Hero().Combat().CurrentHealth().Value()); });
        return field.Hero().MaxHp() - least;
    };
    for (const auto& [type, twice] : {std::pair("EntityEnemyArrow", true),
                                      {"EntityEnemyWarGrenade", true},
                                      {"EntityEnemyGunnerProjectile", false},
                                      {"EntityEnemyAlchemicalMissile", false},
                                      {"EntityCannonBullet", false}}) {
        CAPTURE(type);
        const float plain = loses(type, 0);
        // Without a loss here the comparison below would hold for nothing, as 5 times 0 is 0.
        CHECK(plain > 0);
        // The second strike counts four times, so both together make 1 + 4 = 5 times the plain
        // loss.
        CHECK(loses(type, 100) == doctest::Approx(plain * (twice ? 5 : 1)).epsilon(0.05));
    }
}
