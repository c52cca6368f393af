#include <doctest/doctest.h>

#include "../enemies/EnemyField.h"
#include "battle/records/Loot.h"

using namespace kelvrax;

TEST_CASE("Who dies burning bursts and hurts those around") {
    EnemyField field(Trial{.team = {105}});
    EntityEnemy& near = field.Add(101, {12, 5.4f});
    EntityEnemy& bomb = field.Add(101, {12, 5.6f});
    field.Run(0.2f);
    const float before = near.HP();
    bomb.Combat().AddBuff({.BuffName = "BurnDamage", .Value1 = 1, .Duration = 3, .Interval1 = 1});
    bomb.DieNow();
    field.Run(1.5f);
    CHECK(near.HP() < before - bomb.MaxHP() * 0.09f);
}

TEST_CASE("Enemies drop more coins while Willer's golden guard stands") {
    EnemyField field(Trial{.team = {103}});
    field.Run(0.7f);  // before he casts by himself
    const auto gold = [&] {
        Loot loot{.gold = 10};
        field.arena->Towers().Tell(nullptr, [&](Perk& perk) { perk.OnLoot(&field.First(), loot); });
        return loot.gold;
    };
    CHECK(gold() == 10);
    field.Hero().doSkill({});
    field.Run(0.5f);
    CHECK(gold() > 10);
}
