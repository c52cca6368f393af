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
        hero.Attributes()->ShieldValue().SetBase(0);
        EntityEnemy* enemy = &field.Add(kind, {3, 0});
        if (kind == SnakeMage) enemy = Bring(*enemy, CalledSnake, {3, 0});
        EntityEnemyShot::Shoot(*enemy, field.Hero(), {.value = 1, .buffs = enemy->BuffGroup(&field.Hero())});
        for (EntityEnemy* other : field.Enemies())
            other->Combat().AddActionControl("Test", ActionControlType::MoveForbid);
        bool hurt = false;
        field.Run(5, [&] { hurt |= !hero.CurrentHealth().IsFull(); });
        CHECK(hurt);
    }
}
